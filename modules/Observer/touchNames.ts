/**
 * What the attribute says on the nodes from the one touched up to its item's root, the innermost first and the root
 * left out. The items are the children of the list; between them, the touch is for what stands around it.
 */
export function namesOnTheWay(
  event: Event,
  attribute: string,
  list: Element,
): { names: string[]; root: Element } {
  const names: string[] = [];
  const control = clickedNext(event);
  let node = event.target as Element;
  for (; node !== list && node.parentElement && node.parentElement !== list; node = node.parentElement) {
    const name = node.getAttribute(attribute);
    if (name && !node.contains(control)) names.push(name);
  }
  return { names, root: node };
}

/** The names in an item for which there is no function. */
export function unknownNames(root: Element, attribute: string, functions: object): string[] {
  return [...root.querySelectorAll(`[${attribute}]`)]
    .map((node) => node.getAttribute(attribute) ?? '')
    .filter((name) => !Object.hasOwn(functions, name));
}

/** After a click on a label the page clicks its control: what stands around both answers that second click alone. */
function clickedNext({ type, target }: Event): Element | null {
  const touched = (target as Element).closest('label, a, button, input, select, textarea');
  return type === 'click' && touched instanceof HTMLLabelElement ? touched.control : null;
}
