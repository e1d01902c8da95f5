/** An observation is written on this visit, or carried over from the one before. */
const VisitCommentTypes = { NEW: 'N', OLD: 'O' } as const;

export default VisitCommentTypes;
