/*
 * Gathers the XML as it arrives, its long Base64 runs kept apart in `luggage`; the stylesheet then
 * starts the one print, answered with the PDF or a reason.
 */
import { toBase64 } from 'platform/cipher/base64';
import Illustrator from './Illustrator';
import Luggage from './Luggage';
import type { Answer, Delivery } from './protocol';
import transform from './transform';
import Typesetter from './Typesetter';

// They get ready while the page is still handing over the one job of this worker.
const typesetter = Typesetter.start();
const luggage = new Luggage();
const illustrator = new Illustrator(luggage, typesetter);
let xml = '';

addEventListener('message', ({ data }: MessageEvent<Delivery>) => {
  // Pieces are cut between tags, so no Base64 run is split over two messages.
  if ('xml' in data) xml += luggage.checkIn(data.xml);
  else void answer(data.stylesheet).then((message) => postMessage(message));
});

async function answer(stylesheet: string): Promise<Answer> {
  try {
    return { content: toBase64(await print(stylesheet)) };
  } catch (error) {
    return { failure: error instanceof Error ? error.message : String(error) };
  }
}

async function print(stylesheet: string): Promise<Uint8Array> {
  const { page, pictures } = await illustrator.illustrate(await transform(xml, stylesheet));
  // Tickets still in the page give way to their text before it is set.
  return (await typesetter).typeset(luggage.claim(page), pictures);
}
