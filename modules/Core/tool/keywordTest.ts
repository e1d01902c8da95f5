type Searched = string | number | null | undefined;

/**
 * Whether the value contains the keyword, whatever the letter case. The keyword may be a pattern ("cuisine|bain");
 * one that is not valid is searched as it was typed.
 */
export default function keywordTest(keyword: Searched, value: Searched): boolean {
  const [searched, text] = [lowerCase(keyword), lowerCase(value)];
  try {
    return new RegExp(searched).test(text);
  } catch (error) {
    if (error instanceof SyntaxError) return text.includes(searched);
    throw error;
  }
}

function lowerCase(value: Searched): string {
  return value ? String(value).toLowerCase() : '';
}
