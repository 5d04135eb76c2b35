const LIMIT = 160;
const BATCH = 60;

/** A map that makes room for a new key by dropping the keys stored first, a batch at a time. */
export class OldestFirst<V> {
  private readonly entries = new Map<string, V>();

  get(key: string): V | undefined {
    return this.entries.get(key);
  }

  set(key: string, value: V): V {
    if (!this.entries.has(key) && this.entries.size >= LIMIT) {
      for (const oldest of [...this.entries.keys()].slice(0, BATCH)) {
        this.entries.delete(oldest);
      }
    }
    this.entries.set(key, value);
    return value;
  }

  get size(): number {
    return this.entries.size;
  }
}
