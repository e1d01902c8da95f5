declare global {
  interface Navigator {
    /** On iPads and iPhones: whether the page was started from the home screen. */
    readonly standalone?: boolean;
  }
}

/** The file shown last: its tab can be loaded again as long as no other is shown. */
let address = '';

/**
 * Shows a document in a tab of the browser, and puts any other file among the downloads. False when the browser refuses,
 * as it does unless a touch has just come.
 */
export async function showFile(file: File): Promise<boolean> {
  const shared = { files: [file] };
  // There are no tabs then: the file would take the application's place, and nothing would lead back.
  if (navigator.standalone && navigator.canShare?.(shared))
    return navigator.share(shared).then(
      () => true,
      ({ name }: Error) => name === 'AbortError', // closed by whoever has seen enough
    );
  const hasViewer = navigator.pdfViewerEnabled && file.type === 'application/pdf';
  if (hasViewer) return window.open(addressOf(file)) !== null;
  // Without a viewer of its own, a tab would only hand the file to the downloads, and lose its name.
  downloadFile(file);
  return true;
}

/** Puts a file among the downloads, from where the device offers to open it. */
export function downloadFile(file: File): void {
  const link = document.createElement('a');
  link.href = addressOf(file);
  link.download = file.name;
  link.click();
}

function addressOf(file: File): string {
  URL.revokeObjectURL(address);
  address = URL.createObjectURL(file);
  return address;
}
