export const isOnline = (): boolean => navigator.onLine !== false;

/** Runs `listener` at each change; returns the function that stops it. */
export function onNetworkChange(listener: (online: boolean) => void): () => void {
  const report = () => listener(isOnline());
  addEventListener('online', report);
  addEventListener('offline', report);
  return () => {
    removeEventListener('online', report);
    removeEventListener('offline', report);
  };
}
