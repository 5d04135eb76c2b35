const isRunning = (id) => {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
};

/**
 * Ends this process when npm does, or the shell between the two, whatever ended it: a signal to npm
 * doesn't reach this process on every system.
 */
export function endWithNpm() {
  if (!process.env.npm_lifecycle_event) return;
  const parent = process.ppid;
  const watch = () => {
    if (process.ppid !== parent || !isRunning(parent)) process.kill(process.pid, 'SIGTERM');
  };
  setInterval(watch, 500).unref();
}
