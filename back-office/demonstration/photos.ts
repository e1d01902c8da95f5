/**
 * The pictures that inspectors took, drawn in code: a rough surface, the light of a room, and the damage on it.
 */
interface Scene {
  /**
   * The base is the first stop of a radial gradient centred up and to the left, and the shade is
   * its last, so the surface looks lit from that corner and falls off towards the others.
   */
  surface: [base: string, shade: string];
  /** Grain of the surface, across and down: plaster is even, wood is drawn out. */
  grain: string;
  /**
   * How dark the grain gets. It multiplies the noise in the alpha row of the colour matrix, which
   * gives black at an opacity of strength × (red + green − 0.7). With 0.3 and both channels at 0.5
   * that is 0.3 × 0.3 = 0.09; where the two channels add up to less than 0.7, the result is below
   * zero and no grain shows.
   */
  strength: number;
  /**
   * SVG markup in the coordinates of the 640 by 480 view box. It goes into the picture as it
   * stands, so it must be well formed, and it must not define the ids l, g or b, which the picture
   * uses itself.
   */
  damage: string;
}

/** By the code of the component shown; each is what its first ready-made observation says. */
const scenes: Record<string, Scene> = {
  PEM: {
    surface: ['#e9e4d8', '#c2baa9'],
    grain: '.8 .8',
    strength: 0.3,
    damage:
      '<path d="M0 410h640v70H0z" fill="#f7f5ef"/><path d="M0 410h640" stroke="#a79f8e" stroke-width="4"/>' +
      '<path d="M150 120h250v170H150z" fill="#f6f2e8" stroke="#b8ae9a" stroke-width="4" opacity=".8"/>' +
      '<path d="M182 84l-12 12 10 14 22-4 4-16zM366 82l-16 10 8 18 24 2 8-18z" fill="#cfc6b2"/>' +
      '<circle cx="184" cy="97" r="7" fill="#3d362c"/><circle cx="368" cy="97" r="7" fill="#3d362c"/>' +
      '<path d="M470 330l120-34M480 352l96-26" stroke="#4a443b" stroke-width="7" opacity=".4" stroke-linecap="round"/>',
  },
  PEP: {
    surface: ['#f1efe8', '#c9c5b9'],
    grain: '.7 .7',
    strength: 0.3,
    damage:
      '<ellipse cx="330" cy="220" rx="190" ry="120" fill="#b98d4a" opacity=".28"/>' +
      '<ellipse cx="330" cy="220" rx="188" ry="118" fill="none" stroke="#8a5f24" stroke-width="6" opacity=".45"/>' +
      '<ellipse cx="352" cy="232" rx="110" ry="66" fill="#a77932" opacity=".25"/>',
  },
  PAR: {
    surface: ['#c79a66', '#8a6238'],
    grain: '.008 .35',
    strength: 0.5,
    damage:
      '<path d="M0 120h640M0 240h640M0 360h640M210 0v120M470 120v120M140 240v120M400 360v120" stroke="#5d3f20" stroke-width="3" opacity=".7"/>' +
      '<path d="M150 300l210-110M170 322l230-118M240 330l90-44" stroke="#f0dcc0" stroke-width="4" opacity=".85"/>',
  },
  MIT: {
    surface: ['#dfe7ea', '#aebbc1'],
    grain: '.02 .02',
    strength: 0.14,
    damage:
      '<path d="M0 160h640M0 320h640M160 0v480M320 0v480M480 0v480" stroke="#8fa0a8" stroke-width="5"/>' +
      '<path d="M300 480V250a70 70 0 0 1 140 0v40h-46v-36a24 24 0 0 0-48 0v226z" fill="#c3ccd1" stroke="#6d7b83" stroke-width="4"/>' +
      '<path d="M392 286q26 14 52 0v16q-8 22-26 14t-26-14z" fill="#f6f3e6" stroke="#d5cdb0" stroke-width="3"/>',
  },
  PRI: {
    surface: ['#e3e0d6', '#b5b0a3'],
    grain: '.9 .9',
    strength: 0.3,
    damage:
      '<path d="M230 170h170v160H230z" fill="#2b2722"/><g transform="rotate(14 320 250)">' +
      '<rect x="236" y="164" width="168" height="168" rx="16" fill="#fbfbf8" stroke="#a8a498" stroke-width="4"/>' +
      '<circle cx="320" cy="248" r="56" fill="#ecebe5" stroke="#bdb9ad" stroke-width="4"/>' +
      '<circle cx="298" cy="254" r="8" fill="#333"/><circle cx="342" cy="254" r="8" fill="#333"/></g>',
  },
  FEN: {
    surface: ['#a9c8dc', '#6f93ab'],
    grain: '.004 .006',
    strength: 0.25,
    damage:
      '<path d="M0 330q160-60 320-20t320-30v200H0z" fill="#6b8f5c"/>' +
      '<path d="M330 210L120 60M330 210L560 30M330 210l-90 260M330 210l220 190M330 210L60 260M270 168l40 100 90-10" stroke="#fff" stroke-width="4" fill="none" opacity=".9"/>' +
      '<path d="M0 0h640v480H0z" fill="none" stroke="#f4f4f1" stroke-width="56"/>',
  },
};

/** The picture that goes with the first observation on a component, or nothing. */
export function photoOf(component: string): string | undefined {
  const scene = scenes[component];
  // The record's type promises a scene for any string, but only a few codes have one: CAR, for
  // instance, ends here, and the caller gets undefined rather than an empty picture.
  if (!scene) return undefined;
  const { grain, strength, damage } = scene;
  const [base, shade] = scene.surface;
  // Three layers, in this order: the lit surface, the damage slightly blurred, then the grain over
  // both, so that the damage seems to belong to the material. The last rectangle needs no fill, as
  // its filter makes noise and ignores what it is applied to. The fixed seed gives the same
  // picture at each call.
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 480" width="640" height="480"><defs>' +
    `<radialGradient id="l" cx=".35" cy=".25" r=".95"><stop stop-color="${base}"/><stop offset="1" stop-color="${shade}"/>` +
    `</radialGradient><filter id="g"><feTurbulence type="fractalNoise" baseFrequency="${grain}" numOctaves="3" seed="4"/>` +
    `<feColorMatrix values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 ${strength} ${strength} 0 0 ${-0.7 * strength}"/></filter>` +
    '<filter id="b"><feGaussianBlur stdDeviation="1.1"/></filter></defs>' +
    `<rect width="640" height="480" fill="url(#l)"/><g filter="url(#b)">${damage}</g>` +
    '<rect width="640" height="480" filter="url(#g)"/></svg>'
  );
}
