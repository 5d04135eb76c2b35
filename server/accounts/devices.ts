import { Type } from 'typebox';
import { sha256 } from './secrets';

/** How a call names the device that it comes from. Anybody can send anything here. */
export const deviceId = Type.Optional(Type.String({ maxLength: 200 }));

/** Platform, random UUID and fingerprint. A shorter name could be guessed, or be that of many. */
const IDENTITY = /^\w{1,40}_[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}\|\w{1,60}$/;

/**
 * The hash by which the database knows a device: whoever reads it there can't pose as the device.
 * Undefined for a name that no app gives itself.
 */
export const deviceKey = (deviceId = ''): string | undefined =>
  IDENTITY.test(deviceId) ? sha256(deviceId) : undefined;
