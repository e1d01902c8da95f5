/** The file shown last: its tab can be loaded again as long as no other is shown. */
let address = '';

/** Shows a file in the browser's viewer. Where the browser opens no tab, it is put among the downloads. */
export function showFile(file: File): void {
  URL.revokeObjectURL(address);
  address = URL.createObjectURL(file);
  if (window.open(address)) return;
  const link = document.createElement('a');
  link.href = address;
  link.download = file.name;
  link.click();
}
