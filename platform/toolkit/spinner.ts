/** The page's one spinner. It turns where it was put last. */
const node = document.createElement('div');
node.className = 'ov-spinner';
node.setAttribute('role', 'progressbar');
node.setAttribute('aria-label', 'Chargement en cours');

export function startSpinner(place: Element): void {
  place.append(node);
  node.classList.add('ov-spinning');
}

export function stopSpinner(): void {
  node.classList.remove('ov-spinning');
}
