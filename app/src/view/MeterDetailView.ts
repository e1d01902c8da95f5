import HeadBar from 'core/widget/HeadBar';
import { readIndex } from 'invOfFix/model/meterIndex';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import AbstractMeterView, { type MeterViewEvents } from './section/AbstractMeterView';

interface MeterDetailViewEvents extends MeterViewEvents {
  'meterDetailView-processMeterIndexModifying': [
    change: { visitMeter: VisitMeter; newIndex: string; callBack: () => void },
  ];
}

/** The meters of the home, of which only the indexes are entered. It is never locked. */
export default class MeterDetailView extends AbstractMeterView<MeterDetailViewEvents> {
  override init(): void {
    super.init();
    this.domNode.classList.add('indexesOnly');
    this.setCompactTitle('RELEVÉ DES COMPTEURS', HeadBar.ICON.METER);
    this.connect(this.m_list, 'modify-visit-meter-index', (visitMeter, newIndex) => {
      const callBack = () => this.m_list.confirm(visitMeter);
      this.emit('meterDetailView-processMeterIndexModifying', { visitMeter, newIndex, callBack });
    });
  }

  /** Lets the section be finished, or taken up, only while all these meters have an index. One at 0 has been read. */
  requireIndexes(visitMeters: Iterable<VisitMeter>): void {
    const { isAllowed } = this.m_sectionBar;
    this.m_sectionBar.isAllowed = () => {
      if (!isAllowed()) return false;
      const typed = new Map(this.listUnsaved().map(({ visitMeter, index }) => [visitMeter, index]));
      const isRead = (meter: VisitMeter) => readIndex(typed.get(meter) ?? meter.get('currentValue')) !== null;
      const isComplete = Array.from(visitMeters, isRead).every(Boolean);
      if (!isComplete) this.displayValidationError();
      return isComplete;
    };
  }

  displayValidationError(): void {
    const message = "Vous ne pouvez pas valider les compteurs. Certains index n'ont pas été saisis.";
    void this.m_confirmation.show('Attention', message);
  }
}
