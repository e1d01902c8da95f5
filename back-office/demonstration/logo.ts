/** The company's mark: two roofs over the river, and its name. */
export function logo(name: string): string {
  // Later shapes are painted over earlier ones, so the white openings must follow the two roofs
  // they stand in. The viewBox has the same 400 by 110 as the size, so the coordinates are pixels
  // until the picture is scaled.
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 110" width="400" height="110">' +
    '<path fill="#1f5f7a" d="M8 58L42 24l34 34v20H8z"/><path fill="#e0782f" d="M54 58l28-28 28 28v20H84V60L68 44z"/>' +
    '<path fill="#fff" d="M35 54h14v24H35zM88 56h11v22H88z"/>' +
    '<path fill="none" stroke="#4fa3c4" stroke-width="6" stroke-linecap="round" ' +
    'd="M8 92q12.5-9 25 0t25 0 25 0 25 0"/>' +
    '<text x="126" y="62" font-family="Open Sans,Arial,sans-serif" font-size="36" font-weight="700" ' +
    `fill="#1f5f7a">${name}</text>` +
    '<text x="127" y="88" font-family="Open Sans,Arial,sans-serif" font-size="16.5" fill="#5b6879">' +
    'Bailleur en Loire-Atlantique</text></svg>'
  );
}
