import { vi } from 'vitest';
import type { Signatures } from 'edition/adapter/PrintAdapterAbstract';
import type { Choices } from 'edition/EDL/report/Report';
import { movedOut } from 'statement/testing/movedOut';
import { openGraph } from 'visit/testing/openGraph';
import { COMPANY, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

/** For tests: the small agency's finished move-out, on a device that keeps the XML in place of rendering it. */
export async function openReport(more: Tables = {}) {
  const device = await openGraph(movedOut());
  await device.add(more);
  const [builder, printer, hardware] = await Promise.all([
    device.services.get('edition/all-print-adaptater'),
    device.services.get('print-service'),
    device.services.get('hardware-interface'),
  ]);
  const render = vi.fn<(filename: string, xsl: string, xml: string) => void>();
  vi.spyOn(hardware, 'print').mockImplementation((filename, xsl, xml) => {
    render(filename, xsl, Array.from(xml).join(''));
    return Promise.resolve({ filename, result: true });
  });
  const choose = (choices: Choices) => {
    builder.setParams({ idVisit: String(MOVE_OUT) }, choices);
    return builder;
  };
  return {
    ...device,
    printer,
    render,
    choose,
    /** Gives a way to read what the device was handed. */
    print: async (choices: Choices, signatures: Signatures = { printed: true }) => {
      await printer.print(choose(choices), signatures);
      return reader(render.mock.lastCall?.[2] ?? '');
    },
  };
}

/** The texts of the elements that a selector finds. */
export function reader(xml: string): (selector: string) => string[] {
  const parsed = new DOMParser().parseFromString(xml, 'application/xml');
  const fault = parsed.querySelector('parsererror');
  if (fault) throw new SyntaxError(fault.textContent);
  return (selector) => Array.from(parsed.querySelectorAll(selector), (node) => node.textContent.trim());
}

/** The company's parameters of these names, switched on. */
export function switchedOn(...keys: string[]): Tables {
  return { QNM_APPLICATION_PARAMS: keys.map((KEY) => ({ KEY, ID_SOCIETE: COMPANY, VALUE: '1' })) };
}
