/** Tries up to so many times, one try after another, as long as it is worth it; fails as the last one did. */
export default async function retry<T>(
  times: number,
  work: () => Promise<T>,
  isWorthIt: () => boolean = () => true,
): Promise<T> {
  for (let count = 1; ; count++) {
    try {
      return await work();
    } catch (error) {
      if (count >= times || !isWorthIt()) throw error;
    }
  }
}
