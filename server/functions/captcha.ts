import { sql } from 'kysely';
import { Type } from 'typebox';
import { deviceId } from '../accounts/devices';
import { countAttempt, fullNetworkNotice } from '../accounts/limits';
import { givePass, knownDevice } from '../accounts/passes';
import { action, type Call } from '../dispatch';
import { reasonText, type PlainReason } from '../reasons';
import { MINUTE } from '../time';

const LIFETIME = 5 * MINUTE;

/** Images in a minute for a device where somebody signed in, however many its network has had. */
const MOST_OF_DEVICE = 30;

const refused = (reason: PlainReason) => ({ errCode: 1, errMsg: reasonText(reason), reason });

const scene = Type.String({ maxLength: 32 });

export const captcha = {
  getImageCaptcha: action({
    who: 'everyone',
    input: { scene, deviceId },
    async run({ scene, deviceId }, call) {
      const { db, client, ip, now, peoplePerNetwork } = call;
      const device = await knownDevice({ ...call, deviceId });
      const network = `captcha ${device ? 'for known devices ' : ''}${ip}`;
      await countAttempt(call, [
        {
          key: network,
          most: peoplePerNetwork,
          within: MINUTE,
          notice: fullNetworkNotice(peoplePerNetwork),
        },
        ...(device ? [{ key: `captcha ${device}`, most: MOST_OF_DEVICE, within: MINUTE }] : []),
      ]);
      const { answer, image } = call.captcha();
      const row = { answer: answer.toUpperCase(), expiresAt: now() + LIFETIME, uses: 1 };
      await db
        .insertInto('captchas')
        .values({ client, scene, ...row })
        .onConflict((conflict) => conflict.columns(['client', 'scene']).doUpdateSet(row))
        .execute();
      return { captchaBase64: image };
    },
  }),

  verify: action({
    who: 'everyone',
    input: { scene, captcha: Type.String({ maxLength: 16 }) },
    async run({ scene, captcha: typed }, call) {
      const answer = typed.trim().toUpperCase();
      // One statement compares and ends the image: an answer serves once, right or wrong.
      const { rows } = await sql<{ isRight: number }>`
        update captchas set uses = 0
        where client = ${call.client} and scene = ${scene}
          and "expiresAt" > ${call.now()} and uses > 0
        returning answer = ${answer} as "isRight"`.execute(call.db);
      if (!rows[0]) return refused('captchaExpired');
      if (!rows[0].isRight) return refused('captchaWrong');
      await givePass(call, 'captcha', scene);
      return { errCode: 0, errMsg: '' };
    },
  }),
};

/** Makes a used image good once more, for a caller whose password was right. */
export async function reopenCaptcha({ db, client }: Call, scene: string): Promise<void> {
  await db
    .updateTable('captchas')
    .set({ uses: 1 })
    .where('client', '=', client)
    .where('scene', '=', scene)
    .execute();
}
