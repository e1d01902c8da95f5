import ObservableList from 'observer/ObservableList';

class Group<T, V> extends ObservableList<T> {
  #name: string | null = null;
  #value: V | null = null;

  getName(): string | null {
    return this.#name;
  }

  setName(name: string | null): this {
    this.#name = name;
    return this;
  }

  getValue(): V | null {
    return this.#value;
  }

  setValue(value: V | null): this {
    this.#value = value;
    return this;
  }
}

/** A list of visits that share a value, such as their day, under a name to show. */
export default function VisitGroup<T, V = unknown>(...elements: T[]): Group<T, V> {
  return new Group(elements);
}
