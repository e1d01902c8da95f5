/** What a cache manager holds. */
export default interface CacheInterface {
  clear(): unknown;
}
