/**
 * Every pictogram is drawn alike: on a grid of 24 by 24, with one pen, as a tinted body and bare lines over
 * it, on a white plate that keeps it legible on any tile colour.
 */
export interface Drawing {
  body: string;
  lines?: string;
  /** Where the drawing has a colour of its own, in place of its family's. */
  tint?: string;
}

const INK = '#22384f';

export function pictogram({ body, lines = '', tint }: Drawing, familyTint: string): string {
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48" width="192" height="192">' +
    '<rect x="1" y="1" width="46" height="46" rx="10" fill="#fff"/>' +
    `<g transform="translate(5.4 5.4) scale(1.55)" fill="none" stroke="${INK}" stroke-width="1.5" ` +
    'stroke-linecap="round" stroke-linejoin="round">' +
    `<path fill="${tint ?? familyTint}" d="${body}"/>${lines && `<path d="${lines}"/>`}</g></svg>`
  );
}

export function circle(x: number, y: number, radius: number): string {
  const across = 2 * radius;
  return `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${across} 0a${radius} ${radius} 0 1 0 ${-across} 0z`;
}

export function box(x: number, y: number, width: number, height: number, corner = 0): string {
  const arc = (right: number, down: number) => (corner ? `a${corner} ${corner} 0 0 1 ${right} ${down}` : '');
  return (
    `M${x + corner} ${y}h${width - 2 * corner}${arc(corner, corner)}v${height - 2 * corner}` +
    `${arc(-corner, corner)}h${2 * corner - width}${arc(-corner, -corner)}v${2 * corner - height}` +
    `${arc(corner, -corner)}z`
  );
}

/** A point as wide as the pen. */
export function dot(x: number, y: number): string {
  return `M${x} ${y}v.01`;
}
