/** After a refusal, puts the first field that shows a mistake in the inspector's hand. */
export default function focusMistake(area: Element): void {
  const fields = [...area.querySelectorAll<HTMLElement>('[aria-invalid="true"]')];
  const field = fields.find((each) => each.checkVisibility());
  if (!field) return;
  // A list or a choice among pictures takes no focus of itself.
  if (field.tabIndex < 0) field.tabIndex = -1;
  field.focus();
  // With its label and its message.
  field.closest('.frmElement')?.scrollIntoView({ block: 'nearest' });
}
