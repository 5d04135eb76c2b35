type Listener<T> = (payload: T) => void;

/** The payload of each event. `emit` runs all listeners before it returns. */
export interface Events {
  privacyAgreed: void;
  loginStateChanged: { isLoggedIn: boolean; userInfo?: object | null; token?: string | null };
  logoutEvent: void;
  userStateCleared: void;
  profileUpdated: void;
  globalProfileUpdate: void;
  /** The server doesn't know the session of a call any more. */
  sessionRefused: void;
  accountSwitched: { userInfo: object; userId: string };
  loginDataReady: { ready: boolean };
  refreshIndexData: { force: boolean };
  refreshLevelData: { force: boolean };
  languageChanged: string;
  levelCompleted: { levelId: string };
  homeworkCompleted: { nodeId: string; language: string; unitIndex: number };
  homeworkApproved: { userId: string; nodeId: string; language: string };
  updateLevelData: void;
  /** The server has a recording of this word. */
  recordingSaved: { word: string; frequency: number };
}

const listeners = new Map<keyof Events, Set<Listener<never>>>();

export const bus = {
  /** Returns the function that stops listening. */
  on<E extends keyof Events>(event: E, listener: Listener<Events[E]>): () => void {
    const all = listeners.get(event) ?? new Set();
    listeners.set(event, all.add(listener as Listener<never>));
    return () => void all.delete(listener as Listener<never>);
  },

  once<E extends keyof Events>(event: E, listener: Listener<Events[E]>): () => void {
    const off = bus.on(event, (payload) => {
      off();
      listener(payload);
    });
    return off;
  },

  emit<E extends keyof Events>(
    event: E,
    ...[payload]: Events[E] extends void ? [] : [Events[E]]
  ): void {
    for (const listener of [...(listeners.get(event) ?? [])]) {
      (listener as Listener<unknown>)(payload);
    }
  },
};
