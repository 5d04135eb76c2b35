/** The device's microphone. It is on from when `openMicrophone` succeeds until `sound` settles. */

export interface Capture {
  stop: () => void;
  /** The recording; undefined when the device broke it off. */
  sound: Promise<Blob | undefined>;
}

export type Trouble = 'refused' | 'absent' | 'unsupported' | 'failed';

/** The browser's first supported type is used. Every phone plays AAC, but many iPhones no WebM. */
const TYPES = [
  'audio/mp4;codecs=mp4a.40.2',
  'audio/webm;codecs=opus',
  'audio/mp4',
  'audio/ogg;codecs=opus',
];

const SLICE = 100;

const TROUBLES: Readonly<Record<string, Trouble>> = {
  NotAllowedError: 'refused',
  SecurityError: 'refused',
  NotFoundError: 'absent',
};

const switchOff = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop();
};

function capture(stream: MediaStream): Capture {
  const mimeType = TYPES.find((type) => MediaRecorder.isTypeSupported(type));
  const recorder = new MediaRecorder(stream, { mimeType });
  const parts: Blob[] = [];
  recorder.ondataavailable = ({ data }) => void (data.size > 0 && parts.push(data));
  const sound = new Promise<Blob | undefined>((resolve) => {
    let failed = false;
    recorder.onerror = () => (failed = true);
    // The recorder also stops by itself: after an error, and when the microphone is unplugged.
    recorder.onstop = () => {
      switchOff(stream);
      const type = recorder.mimeType.split(';')[0];
      resolve(failed || parts.length === 0 ? undefined : new Blob(parts, { type }));
    };
  });
  recorder.start(SLICE);
  return { sound, stop: () => void (recorder.state !== 'inactive' && recorder.stop()) };
}

/** Begins to record once the user has allowed it; else returns what went wrong. */
export async function openMicrophone(): Promise<Capture | Trouble> {
  if (!navigator.mediaDevices || typeof MediaRecorder === 'undefined') return 'unsupported';
  let stream: MediaStream | undefined;
  try {
    const audio = { echoCancellation: true, noiseSuppression: true, autoGainControl: true };
    stream = await navigator.mediaDevices.getUserMedia({ audio });
    return capture(stream);
  } catch (error) {
    if (stream) switchOff(stream);
    return TROUBLES[(error as Error).name] ?? 'failed';
  }
}
