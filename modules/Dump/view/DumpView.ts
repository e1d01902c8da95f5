/*
 * Turns the return icon and the two buttons into events and shows what its owner sets; it neither
 * makes nor loads a dump itself. The text area works both ways: the `dump` setter writes indented
 * JSON, and the getter parses whatever stands there at that moment. Questions and errors share one
 * confirmation popup.
 */
import settingsCss from 'config/view/design/settings.css?inline';
import Button from 'core/widget/Button';
import HeadBar from 'core/widget/HeadBar';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import type { DumpInformation } from 'dump/service/describeDump';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup } from 'platform/toolkit/markup';
import css from './design/DumpView.css?inline';
import template from './template/DumpView.html?raw';

interface DumpViewEvents {
  'view-back': [];
  'dump-export': [];
  'dump-import': [];
}

/** Takes a copy of all that the device holds, or puts one in its place. A browser shows the copy as text. */
export default class DumpView extends AbstractView<DumpViewEvents> {
  override templateString = template;
  override css = [settingsCss, css];
  override widgets = { Button, ConfirmationPopup, HeadBar };
  m_headBar!: HeadBar;
  m_export!: Button;
  m_import!: Button;
  m_confirmation!: ConfirmationPopup;
  i_type!: HTMLElement;
  i_host!: HTMLElement;
  i_username!: HTMLElement;
  i_nbTables!: HTMLElement;
  i_content!: HTMLElement;
  i_dump!: HTMLTextAreaElement;

  override init(): void {
    const { ICON, DIRECTION } = HeadBar;
    this.m_headBar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, () => this.emit('view-back'));
    this.m_headBar.addLabel(markup`<h1>Export/Import</h1>`, DIRECTION.CENTER);
    this.connect(this.m_export, 'clickButton', 'dump-export');
    this.connect(this.m_import, 'clickButton', 'dump-import');
  }

  set type(type: string) {
    this.i_type.textContent = type;
  }

  set host(host: string) {
    this.i_host.textContent = host;
  }

  set username(username: string) {
    this.i_username.textContent = username;
  }

  set nbTables(number: number) {
    this.i_nbTables.textContent = String(number);
  }

  /** What the text area holds, read as JSON; fails when it can't be read. */
  get dump(): unknown {
    // An empty area reads as `{}`, because `JSON.parse('')` throws. Blanks alone still throw.
    return JSON.parse(this.i_dump.value || '{}');
  }

  /**
   * Null empties the area, and the getter then gives `{}` back, not null.
   */
  set dump(dump: object | null) {
    this.i_dump.value = dump ? JSON.stringify(dump, null, 2) : '';
  }

  get dumpVisible(): boolean {
    return !this.i_content.classList.contains('ov-hidden');
  }

  set dumpVisible(visible: boolean) {
    this.i_content.classList.toggle('ov-hidden', !visible);
  }

  /** Asks for consent to replace all that the device holds. */
  async confirmImport({ host, username, nbTables }: DumpInformation): Promise<boolean> {
    // 76 gives "76 tables"; 1 and 0 keep the singular, as French does: "0 table".
    const tables = `${nbTables} table${nbTables > 1 ? 's' : ''}`;
    // Empty parts are dropped before joining, so a dump without user or host leaves no stray
    // comma. The count of tables is never empty.
    const question = markup`
      <p>Tout ce que contient le périphérique sera perdu. Ce dump prendra sa place :</p>
      <p><b>${[username, host, tables].filter(Boolean).join(', ')}</b></p>`;
    const answer = this.m_confirmation.showDeletion('Confirmation', question, 'Importer');
    // Only a truthy answer is consent; undefined or any other falsy value becomes false.
    return Boolean(await unlessClosed(answer));
  }

  showError(message: string): void {
    // Not awaited: the caller goes on while the message is still open.
    void unlessClosed(this.m_confirmation.show('Attention', message, 'Ok'));
  }
}
