/**
 * Pairs the extension of each format, dot included, with its MIME type.
 */
const FileType = {
  JPEG: { EXT: '.jpeg', MIME: 'image/jpeg' },
  PDF: { EXT: '.pdf', MIME: 'application/pdf' },
} as const;

export default FileType;
