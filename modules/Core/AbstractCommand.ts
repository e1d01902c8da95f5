/** An action to be run later. */
export default class AbstractCommand {
  execute(..._values: never[]): unknown {
    return undefined;
  }
}
