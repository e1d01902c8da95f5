import transform from 'platform/plugin/printer/transform';
import Typesetter, { type Picture } from 'platform/plugin/printer/Typesetter';

export interface BareJob {
  readonly xml: string;
  readonly xsl: string;
  readonly images: Picture[];
}

// The two libraries with the same fonts and page, one after the other: no report is built, no picture is touched.
addEventListener('message', ({ data: { xml, xsl, images } }: MessageEvent<BareJob>) => {
  Promise.all([Typesetter.start(), transform(xml, xsl)])
    .then(([typesetter, page]) => typesetter.typeset(page, images))
    .then((pdf) => postMessage(pdf.length), reportError);
});
