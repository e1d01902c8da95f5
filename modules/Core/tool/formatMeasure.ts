/** A quantity or a measure as it is written in French, "9,5 m²"; empty when there is none. */
export default function formatMeasure(value: number | null | undefined, unit?: string | null): string {
  if (value === null || value === undefined) return '';
  const figures = String(value).replace('.', ',');
  return unit ? `${figures} ${unit}` : figures;
}
