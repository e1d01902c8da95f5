import { toBase64 } from 'platform/cipher/base64';
import Illustrator from './Illustrator';
import Luggage from './Luggage';
import type { Answer, Job } from './protocol';
import transform from './transform';
import Typesetter from './Typesetter';

// They get ready while the page is still handing over the one job of this worker.
const typesetter = Typesetter.start();
const luggage = new Luggage();
const illustrator = new Illustrator(luggage, typesetter);

addEventListener('message', ({ data: job }: MessageEvent<Job>) => {
  void answer(job).then((message) => postMessage(message));
});

async function answer(job: Job): Promise<Answer> {
  try {
    return { content: toBase64(await print(job)) };
  } catch (error) {
    return { failure: error instanceof Error ? error.message : String(error) };
  }
}

async function print({ xml, stylesheet }: Job): Promise<Uint8Array> {
  const light = xml.map((slice) => luggage.checkIn(new TextDecoder().decode(slice))).join('');
  const { page, pictures } = await illustrator.illustrate(await transform(light, stylesheet));
  return (await typesetter).typeset(luggage.claim(page), pictures);
}
