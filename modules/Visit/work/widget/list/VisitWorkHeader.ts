export { default } from 'work/widget/list/WorkHeader';
