import { useEffect, useState } from "react";

/** What a field holds once the typing pauses, where each letter would be a question to the server. */
export function useTypedText(text: string, pauseMs = 250) {
  const [typed, setTyped] = useState(text);
  useEffect(() => {
    const timer = setTimeout(() => setTyped(text), pauseMs);
    return () => clearTimeout(timer);
  }, [text, pauseMs]);
  return typed;
}
