/*
 * Checks which observations the widget shows, how it follows the new one through changes and
 * deletions, and in what order a touch is announced. The tests mount it through `pairOf`, which
 * also destroys it at the end, and judge the display by what is really visible rather than by
 * class names alone.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test } from 'vitest';
import observation from 'visit/comment/sampleObservation';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import Comment from './Comment';

function pairOf(...visitComments: VisitComment[]): Comment {
  const pair = Comment.create({ visitComments });
  // `checkVisibility` is false for a node outside the document, so nothing would count as shown
  // without this.
  document.body.append(pair.domNode);
  onTestFinished(() => pair.destroy());
  return pair;
}

/** The texts in sight, with a star for a photo. */
function shown({ domNode }: Comment): string[] {
  return [...domNode.querySelectorAll('button')]
    .filter((box) => box.checkVisibility())
    .map(
      (box) =>
        `${box.lastElementChild?.textContent}${box.querySelector('[role=img]')?.checkVisibility() ? '*' : ''}`,
    );
}

// Buttons are read in page order, so the old text comes first even when the new observation is
// given first. An empty text hides its box although it has a photo, which leaves only 'vieux*' in
// the third row.
test.each([
  [
    [observation('N', 'neuf', true), observation('O', 'vieux')],
    ['vieux', 'neuf*'],
  ],
  [[observation('N', 'premier'), observation('N', 'dernier')], ['dernier']],
  [[observation('N', '', true), observation('O', 'vieux', true)], ['vieux*']],
  [[observation('O', '<b>a</b>\r\nb\rc\nd')], ['<b>a</b>\nb\nc\nd']],
  [[observation('N', '', true), observation('O', '')], []],
])('the last observation of each type shows, if it has a text (%#)', (comments, texts) => {
  const pair = pairOf(...comments);
  expect(shown(pair)).toEqual(texts);
  expect(pair.visible).toBe(texts.length > 0);
  expect(pair.domNode.querySelectorAll('.half-size')).toHaveLength(texts.length === 2 ? 2 : 0);
});

test('the new observation is followed: its text unless read-only, its photo, its end', () => {
  const [replaced, comment] = [observation('N', 'autre'), observation('N', 'rayé', true)];
  const pair = pairOf(replaced);
  pair.visitComments = [observation('O', 'vieux'), comment];
  // This observation has been replaced, so its deletion must no longer empty the box of the one
  // that took its place.
  replaced._notifyDelete();
  comment.set('comment', 'fendu').refresh();
  expect(shown(pair)).toEqual(['vieux', 'fendu*']);

  // Read-only stops the text from following, so 'cassé' never appears, but deletions still count:
  // the star goes with the photo, and then the box with the observation.
  pair.setReadOnly(true);
  comment.set('comment', 'cassé').refresh();
  comment.get('photo')?._notifyDelete();
  expect(shown(pair)).toEqual(['vieux', 'fendu']);

  comment._notifyDelete();
  expect(shown(pair)).toEqual(['vieux']);
});

test('a touch names the box first, then the widget', () => {
  const comment = observation('N', 'rayé');
  const pair = pairOf(comment);
  const heard: unknown[] = [];
  for (const type of ['click', 'onClickVisitCommentNew', 'onClickVisitCommentOld'] as const) {
    pair.on(type, (value) => heard.push(value));
  }
  // The click meets the listener on the button before it bubbles to the root, hence the
  // observation first and the widget second.
  pair.i_visitCommentNewText.click();
  expect(heard).toEqual([comment, pair]);
});
