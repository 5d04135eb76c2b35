/** A map that makes room for a new key by dropping the keys stored first, a batch at a time. */
export class OldestFirst<V> {
  private readonly entries = new Map<string, V>();

  constructor(
    private readonly limit = 160,
    private readonly batch = 60,
  ) {}

  get(key: string): V | undefined {
    return this.entries.get(key);
  }

  set(key: string, value: V): V {
    if (!this.entries.has(key) && this.entries.size >= this.limit) {
      for (const oldest of [...this.entries.keys()].slice(0, this.batch)) {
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
