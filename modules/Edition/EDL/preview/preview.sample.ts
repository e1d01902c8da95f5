/*
 * Puts each preview adapter on a sample stage, fed with made-up reports. Each state builds its own
 * adapter and hands it to `show`, which appends what the adapter generates. The two list helpers
 * are made once and shared by the states that need them.
 */
import type { default as PreviewAdapter, Previewed } from 'edition/interface/PreviewAdapterInterface';
import type { Sample, Stage } from 'orvane/sample';
import VisitKeyListHelper from './helper/VisitKeyListHelper';
import VisitWorkListHelper from './helper/VisitWorkListHelper';
import KeysAndMetersPreviewAdapter from './KeysAndMetersPreviewAdapter';
import ObservationsPreviewAdapter from './ObservationsPreviewAdapter';
import { emptyReport, sampleReport } from './sampleReport';
import TenantWorksAndKeysPreviewAdapter from './TenantWorksAndKeysPreviewAdapter';
import TenantWorksPreviewAdapter from './TenantWorksPreviewAdapter';

const [keys, works] = [new VisitKeyListHelper(), new VisitWorkListHelper()];

/**
 * Without a report of its own, a state shows the move-out `O`; the default is evaluated anew at
 * each call.
 */
async function show(
  stage: Stage,
  adapter: PreviewAdapter,
  report: Previewed = sampleReport('O'),
): Promise<void> {
  stage.node.classList.add('ov-column');
  // Nothing is appended until `generate` has resolved, and its failure rejects the state's
  // promise.
  stage.node.append(await adapter.generate(report));
}

export default {
  title: 'Aperçus des éditions',
  states: {
    Constat: (stage) => show(stage, new ObservationsPreviewAdapter()),
    'Clés et compteurs': (stage) => show(stage, new KeysAndMetersPreviewAdapter(keys)),
    'Clés d’une entrée': (stage) => show(stage, new KeysAndMetersPreviewAdapter(keys), sampleReport('I')),
    Réparations: (stage) => show(stage, new TenantWorksPreviewAdapter(works)),
    'Réparations et clés': (stage) => show(stage, new TenantWorksAndKeysPreviewAdapter(works, keys)),
    'Rien à payer': (stage) => show(stage, new TenantWorksAndKeysPreviewAdapter(works, keys), emptyReport()),
  },
} satisfies Sample;
