import { useEffect, useState } from 'react';

/** The last value that has not changed for `delay` milliseconds. */
export function useDebounce<Value>(value: Value, delay = 500): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(() => value), delay);
    return () => clearTimeout(timer);
  }, [value, delay]);
  return settled;
}
