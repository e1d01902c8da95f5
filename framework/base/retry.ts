/** Tries up to so many times, one try after another; fails as the last one did. */
export default async function retry<T>(times: number, work: () => Promise<T>): Promise<T> {
  for (let count = 1; ; count++) {
    try {
      return await work();
    } catch (error) {
      if (count >= times) throw error;
    }
  }
}
