type Step = (previous: never) => unknown;

/** Runs functions one after another, each given the previous result; the first failure leaves out the rest. */
export default async function sequence(functions: readonly Step[], initial?: unknown): Promise<unknown> {
  let result = await initial;
  for (const step of functions) result = await step(result as never);
  return result;
}
