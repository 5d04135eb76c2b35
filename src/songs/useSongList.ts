import { useIntervalFn } from '@vueuse/core';
import { computed, reactive, ref, shallowRef, watch, type Ref } from 'vue';
import { onPageHide } from '@/runtime';
import { useLoaded } from '@/utils/useLoaded';
import { loadSongs, type SongRecord } from './catalogue';
import { nextLine, timedLine } from './timing';
import { useSong } from './useSong';

/** Milliseconds for each line of the front card while nothing plays. */
const PREVIEW = 3000;

/** The list of songs, the one on the front card, and the one that plays or was played last. */
export function useSongList(player: Ref<HTMLAudioElement | null>) {
  const { data: songs, state, load } = useLoaded<readonly SongRecord[]>(loadSongs, []);

  /** The front card, counted on beyond both ends: the cards form a ring. */
  const front = ref(0);
  const place = computed(() => {
    const count = songs.value.length || 1;
    return ((front.value % count) + count) % count;
  });
  const featured = computed(() => songs.value[place.value]);
  const currentSong = shallowRef<SongRecord>();
  const currentLine = ref(-1);

  const { isPlaying, time, duration, play, pause, stop } = useSong(player, {
    moved(seconds) {
      const lines = currentSong.value?.lyrics ?? [];
      currentLine.value = timedLine(lines, seconds, currentLine.value);
    },
    ended: () => (currentLine.value = -1),
  });
  const isSounding = (song?: SongRecord) => isPlaying.value && currentSong.value === song;

  const preview = useIntervalFn(() => {
    const lines = featured.value?.lyrics ?? [];
    if (!isPlaying.value) currentLine.value = nextLine(lines, currentLine.value);
  }, PREVIEW);
  onPageHide(preview.pause);

  watch(featured, (song) => {
    if (!isSounding(song)) pause();
    currentLine.value = 0;
    preview.resume();
  });

  function start(song: SongRecord) {
    stop();
    currentSong.value = song;
    void play(song.audio);
  }

  /** Plays or pauses the song on the front card; it goes on where it paused. */
  function toggleFeatured() {
    const song = featured.value;
    if (!song?.audio) return;
    if (isSounding(song)) return pause();
    if (currentSong.value && currentSong.value !== song) return start(song);
    currentSong.value = song;
    void play(song.audio);
  }

  /** Brings a song's card to the front and plays it from its beginning, or pauses it if it plays. */
  function toggleSong(song: SongRecord) {
    if (!song.audio) return;
    front.value += songs.value.indexOf(song) - place.value;
    if (isSounding(song)) pause();
    else start(song);
  }

  return reactive({
    songs,
    state,
    load,
    front,
    place,
    featured,
    currentSong,
    currentLine,
    time,
    duration,
    isSounding,
    toggleFeatured,
    toggleSong,
  });
}
