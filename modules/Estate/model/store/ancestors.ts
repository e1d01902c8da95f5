/** SQL for the id of the node so many levels above the one that is bound. */
export function ancestorId(levels: number): string {
  return levels ? `(SELECT PARENT_ID FROM QN_PATRIMOINES WHERE ID = ${ancestorId(levels - 1)})` : '?';
}

/** How far above a housing they stand. */
export const LEVELS_UP = { address: 2, program: 5 } as const;
