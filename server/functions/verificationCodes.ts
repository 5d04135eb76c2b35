import { Type } from 'typebox';
import { Refusal, done } from '../answer';
import { emailAddress, phoneAddress, type Address } from '../accounts/addresses';
import { checkCode, sendCode } from '../accounts/codes';
import { deviceId } from '../accounts/devices';
import { givePass, takePass, type Origin } from '../accounts/passes';
import { findUserByAddress } from '../accounts/users';
import { action, type Call } from '../dispatch';

const address = Type.String({ maxLength: 254 });
const code = Type.String({ maxLength: 16 });

/** The `code` of these four functions when all went well. */
const OK = 200;

async function send(to: Address, call: Call & Origin) {
  if (!call.user && !(await takePass(call, 'captcha', 'login'))) {
    throw new Refusal(400, 'captchaMissing');
  }
  await sendCode(call, to);
  return done({ message: '验证码已发送', msg: '验证码已发送' }, OK);
}

async function verify(from: Address, typed: string, call: Call & Origin) {
  await givePass(call, 'code', await checkCode(call, from, typed));
  if (call.user?.[from.field] === from.value) await givePass(call, 'identity', call.user._id);
  const known = await findUserByAddress(call.db, from);
  return done({ data: known ? { userId: known.publicId } : {} }, OK);
}

export const sendSmsCode = action({
  who: 'everyone',
  input: { phone: address, deviceId },
  run: ({ phone, deviceId }, call) => send(phoneAddress(phone), { ...call, deviceId }),
});

export const sendEmailCode = action({
  who: 'everyone',
  input: { email: address, deviceId },
  run: ({ email, deviceId }, call) => send(emailAddress(email), { ...call, deviceId }),
});

export const verifySmsCode = action({
  who: 'everyone',
  input: { phone: address, code, deviceId },
  run: ({ phone, code, deviceId }, call) =>
    verify(phoneAddress(phone), code, { ...call, deviceId }),
});

export const verifyEmailCode = action({
  who: 'everyone',
  input: { email: address, code, deviceId },
  run: ({ email, code, deviceId }, call) =>
    verify(emailAddress(email), code, { ...call, deviceId }),
});
