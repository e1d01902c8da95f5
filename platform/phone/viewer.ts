/** The file shown last: its tab can be loaded again as long as no other is shown. */
let address = '';

/** Shows a file in a tab of the browser. False when the browser refuses, as it does unless a touch has just come. */
export function showFile(file: File): boolean {
  if (navigator.pdfViewerEnabled) return window.open(addressOf(file)) !== null;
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
