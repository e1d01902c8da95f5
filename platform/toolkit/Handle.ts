/** What every connection gives back: `remove` ends it, once. */
export interface Handle {
  remove(): void;
}

let open = 0;

/** How many connections are open in the page: tests see by it whether something was left behind. */
export function openHandles(): number {
  return open;
}

/** Makes a handle whose second `remove` does nothing. */
export function handle(release: () => void): Handle {
  let connected = true;
  open++;
  return {
    remove() {
      if (!connected) return;
      connected = false;
      open--;
      release();
    },
  };
}

export function removeAll(handles: Handle[]): void {
  for (const each of handles.splice(0)) each.remove();
}
