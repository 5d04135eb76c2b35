/*
 * Checks how feedback with pictures is sent: which failed uploads let the text go without the
 * picture, which stop it, and what a repeated try uploads again. The mocked server picks its
 * answer to an upload by the text inside the Blob, and its answer to the form by the variable
 * submitted.
 */
import { expect, it, vi } from 'vitest';
import { sendFeedback } from './sendFeedback';

vi.mock('@/i18n', () => ({ t: (key: string) => key }));
vi.mock('@/runtime', () => ({ showLoading: vi.fn(), hideLoading: vi.fn() }));

/** The pictures of each feedback that has arrived. */
const arrived: string[][] = [];
const uploads: string[] = [];
const forms: string[] = [];
/** The answer to a text, if it isn't taken. */
let submitted: object | undefined;
const GONE = { status: 400, body: { result: { code: 400, reason: 'uploadPathBad' } } };
const REFUSED = { status: 429, body: { result: { reason: 'tooManyUploads', message: 'full' } } };
/**
 * Answers by the content of the picture. The first two are final, so the text goes without them;
 * after the others another try may succeed, so nothing is sent yet. Status 429 alone doesn't
 * decide: tooOften is temporary, tooManyUploads isn't.
 */
const ANSWERS: Record<string, object> = {
  refused: REFUSED,
  'too large for a proxy': { status: 413, body: null },
  lost: { status: 0, body: null },
  'too fast': { status: 429, body: { result: { reason: 'tooOften' } } },
  failed: { status: 500, body: { result: { reason: 'serverError' } } },
};
vi.mock('@/platform/http', () => ({
  http: {
    async post(_url: string, sent: Blob | string) {
      if (sent instanceof Blob) {
        const name = await sent.text();
        uploads.push(name);
        // Any other name is accepted and serves as its own address, so the images in a form can be
        // compared with the names directly.
        return ANSWERS[name] ?? { status: 200, body: { fileID: name } };
      }
      const { formId, feedback } = JSON.parse(sent);
      forms.push(formId);
      arrived.push(feedback.images);
      return submitted ?? { status: 200, body: { result: { code: 0 } } };
    },
  },
}));

// The last column lists the images of each form that arrived: [[]] means that the text came
// without pictures, [] that no text was sent at all.
it.each([
  [['a', 'b'], { isSent: true }, [['a', 'b']]],
  [['refused', 'b'], { isSent: true, complaint: 'imageUploadFailed\nfull' }, [['b']]],
  [['too large for a proxy'], { isSent: true, complaint: 'imageUploadFailed' }, [[]]],
  [['a', 'lost'], { isSent: false, complaint: 'imageUploadFailed' }, []],
  [['a', 'too fast'], { isSent: false, complaint: 'imageUploadFailed' }, []],
  [['failed'], { isSent: false, complaint: 'imageUploadFailed' }, []],
])('feedback with the pictures %j', async (pictures, result, sent) => {
  arrived.length = 0;
  const written = { feedbackType: 'other', sourcePage: '', description: 'wrong', language: '' };
  // New Blobs for each case: addresses are remembered by object, so none carries over from another
  // case.
  const blobs = pictures.map((name) => new Blob([name]));
  expect(await sendFeedback({ ...written, wordInfo: null, levelInfo: null }, blobs, 'f')).toEqual(
    result,
  );
  expect(arrived).toEqual(sent);
});

it('feedback that is sent again names its form, and uploads only what the server lacks', async () => {
  uploads.length = 0;
  forms.length = 0;
  const written = { feedbackType: 'other', sourcePage: '', description: 'wrong', language: '' };
  // The same two objects serve all three tries; equal copies would be uploaded each time.
  const blobs = [new Blob(['a']), new Blob(['b'])];
  const send = () => sendFeedback({ ...written, wordInfo: null, levelInfo: null }, blobs, 'f');
  const tries = [];
  // The first try gets no answer to the text, so the addresses are kept and the second uploads
  // nothing. GONE makes it forget them, and the third uploads both again and succeeds.
  for (const answer of [{ status: 0, body: null }, GONE, undefined]) {
    submitted = answer;
    tries.push((await send()).isSent);
  }
  expect(tries).toEqual([false, false, true]);
  expect(forms).toEqual(['f', 'f', 'f']);
  // The second try says that the pictures have gone meanwhile.
  expect(uploads).toEqual(['a', 'b', 'a', 'b']);
});
