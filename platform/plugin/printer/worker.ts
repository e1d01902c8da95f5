import { toBase64 } from 'platform/cipher/base64';
import Luggage from './Luggage';
import { developPictures } from './pictures';
import type { Answer, Job } from './protocol';
import transform from './transform';
import Typesetter from './Typesetter';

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
  const luggage = new Luggage();
  const [typesetter, xhtml] = await Promise.all([
    Typesetter.start(),
    transform(luggage.checkIn(xml), stylesheet),
  ]);
  const { page, pictures } = await developPictures(xhtml, luggage, typesetter);
  return typesetter.typeset(luggage.claim(page), pictures);
}
