/** Made by the build from the path table of tsconfig.json. */
declare module 'virtual:modules' {
  /** Loads a controller, a view helper or a package's service list by its import path. */
  export const modules: Readonly<Record<string, () => Promise<unknown>>>;
}
