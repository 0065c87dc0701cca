import { useEffect, useState } from "react";

/** How long each address has to wait for its next code. Every address waits for itself. */
export function useCodeCooldown(identifier: string | undefined) {
  const [deadlines, setDeadlines] = useState<ReadonlyMap<string, number>>(new Map());
  const [clock, setClock] = useState(Date.now);
  const deadline = identifier === undefined ? 0 : (deadlines.get(identifier) ?? 0);
  const remaining = Math.max(0, Math.ceil((deadline - clock) / 1000));
  const waiting = remaining > 0;

  useEffect(() => {
    if (!waiting) return;
    const tick = () => setClock(Date.now());
    // The clock stood still while another address was typed.
    tick();
    const timer = setInterval(tick, 1000);
    return () => clearInterval(timer);
  }, [waiting]);

  return {
    remaining,
    startCooldown(address: string, seconds: number) {
      const now = Date.now();
      setClock(now);
      setDeadlines((earlier) => new Map(earlier).set(address, now + seconds * 1000));
    },
  };
}
