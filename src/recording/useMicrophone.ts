import { useIntervalFn } from '@vueuse/core';
import { computed, onScopeDispose, ref } from 'vue';
import { t } from '@/i18n';
import { openMicrophone, type Capture, type Trouble } from '@/platform/recorder';
import { silence } from '@/platform/sound';
import { confirm, ignoreSecondTap, onPageHide, onPageShow, toast } from '@/runtime';
import { askUser } from '@/utils/askUser';

export interface Recorded {
  file: Blob;
  /** Whole seconds, at least one. */
  duration: number;
}

async function explain(trouble: Trouble): Promise<void> {
  if (trouble === 'refused') {
    await askUser('microphoneNeeded', 'microphoneNeededContent', { yes: 'gotIt' });
  } else if (trouble === 'absent') {
    await confirm({
      title: t('microphoneMissing'),
      content: t('microphoneMissingContent'),
      confirmText: t('understood'),
    });
  } else if (trouble === 'unsupported') void toast(t('recorderMissing'));
  else void toast(t('recordingFunctionError'), { duration: 3000 });
}

/**
 * The record button's microphone. It listens only while the state is `on`. A tap while it starts or
 * stops does nothing; it stops when the screen is closed or covered.
 */
export function useMicrophone(events: {
  onStart: () => void;
  onEnd: (recorded: Recorded | undefined) => void;
}) {
  const state = ref<'off' | 'starting' | 'on' | 'stopping'>('off');
  const trouble = ref<'' | 'recordingFailed' | 'recordingStartFailed'>('');
  const seconds = ref(0);
  let capture: Capture | undefined;
  /** The screen is closed or covered. */
  let isAway = false;

  const counter = useIntervalFn(() => seconds.value++, 1000, { immediate: false });

  async function start(): Promise<void> {
    silence();
    state.value = 'starting';
    trouble.value = '';
    const opened = await openMicrophone();
    if (typeof opened === 'string') {
      state.value = 'off';
      trouble.value = 'recordingStartFailed';
      if (!isAway) await explain(opened);
      return;
    }
    if (isAway) {
      state.value = 'off';
      return opened.stop();
    }
    capture = opened;
    state.value = 'on';
    seconds.value = 0;
    counter.resume();
    events.onStart();
    const began = Date.now();
    const file = await opened.sound;
    counter.pause();
    state.value = 'off';
    if (!file) {
      trouble.value = 'recordingFailed';
      if (!isAway) void toast(t('recordingFailed'));
    }
    const duration = Math.max(1, Math.round((Date.now() - began) / 1000));
    events.onEnd(file && { file, duration });
  }

  function stop(): void {
    if (state.value !== 'on') return;
    state.value = 'stopping';
    capture?.stop();
  }

  function toggle(): void {
    // After a stop, the second tap of a double tap would begin a new recording.
    ignoreSecondTap();
    if (state.value === 'off') void start();
    else stop();
  }

  onPageShow(() => (isAway = false));
  // A call or another app covers the screen: what was said until then is kept.
  onPageHide(() => {
    isAway = true;
    stop();
  });
  onScopeDispose(() => {
    isAway = true;
    if (state.value === 'on') void toast(t('recordingStopped'));
    stop();
  });

  return {
    state,
    trouble,
    seconds,
    isBusy: computed(() => state.value !== 'off'),
    toggle,
    stop,
  };
}
