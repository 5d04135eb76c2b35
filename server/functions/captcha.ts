import { sql } from 'kysely';
import { Type } from 'typebox';
import { countAttempt } from '../accounts/limits';
import { givePass } from '../accounts/passes';
import { action } from '../dispatch';
import { reasonText, type PlainReason } from '../reasons';
import { MINUTE } from '../time';

const LIFETIME = 5 * MINUTE;
/** The app sends a right answer again when the password was wrong. */
const USES = 5;

const refused = (reason: PlainReason) => ({ errCode: 1, errMsg: reasonText(reason), reason });

const scene = Type.String({ maxLength: 32 });

export const captcha = {
  getImageCaptcha: action({
    who: 'everyone',
    input: { scene },
    async run({ scene }, call) {
      const { db, client, ip, now } = call;
      await countAttempt(call, [{ key: `captcha ${ip}`, most: 30, within: MINUTE }]);
      const { answer, image } = call.captcha();
      const row = { answer: answer.toUpperCase(), expiresAt: now() + LIFETIME, uses: USES };
      await db
        .insertInto('captchas')
        .values({ client, scene, ...row })
        .onConflict((conflict) => conflict.doUpdateSet(row))
        .execute();
      return { captchaBase64: image };
    },
  }),

  verify: action({
    who: 'everyone',
    input: { scene, captcha: Type.String({ maxLength: 16 }) },
    async run({ scene, captcha: typed }, call) {
      const answer = typed.trim().toUpperCase();
      // One statement compares and ends the image, so that many guesses at once get one try.
      const { rows } = await sql<{ isRight: number }>`
        update captchas set uses = iif(answer = ${answer}, uses - 1, 0)
        where client = ${call.client} and scene = ${scene}
          and expiresAt > ${call.now()} and uses > 0
        returning answer = ${answer} as isRight`.execute(call.db);
      if (!rows[0]?.isRight) return refused('captchaWrong');
      await givePass(call, 'captcha', scene);
      return { errCode: 0, errMsg: '' };
    },
  }),
};
