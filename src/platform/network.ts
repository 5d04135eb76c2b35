export const isOnline = (): boolean => navigator.onLine !== false;

/** Tells of each change; gives the function that ends the listening. */
export function onNetworkChange(listener: (online: boolean) => void): () => void {
  const report = () => listener(isOnline());
  addEventListener('online', report);
  addEventListener('offline', report);
  return () => {
    removeEventListener('online', report);
    removeEventListener('offline', report);
  };
}
