import { useEffect, useRef } from "react";

/** Stands below a list that is not drawn whole, and tells when more of it is wanted. */
export function ListEnd({ onSight }: { onSight: () => void }) {
  const place = useRef<HTMLDivElement>(null);
  const callback = useRef(onSight);
  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) callback.current();
      },
      { rootMargin: "800px" },
    );
    observer.observe(place.current!);
    return () => observer.disconnect();
  }, []);
  return <div ref={place} />;
}
