export default function capitalize(word: string): string;
export default function capitalize(word: string | null | undefined): string | null | undefined;
/** The word with a capital; the rest stays as it is. */
export default function capitalize(word: string | null | undefined): string | null | undefined {
  return word && word.charAt(0).toUpperCase() + word.slice(1);
}
