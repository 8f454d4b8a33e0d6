import { useLayoutEffect, useMemo, useRef, useState } from "react";
import { MapView } from "@/kit/maps/MapView";
import { wayLook } from "@/kit/maps/ThingMap";
import { viewOf, type View } from "@/kit/maps/view";
import { pinsOf, type TripPathPoint } from "./route";

/** The car's way, wholly in sight, with the places where its trips began and ended. */
export function TripRouteMap({ path }: { path: readonly TripPathPoint[] }) {
  const place = useRef<HTMLDivElement>(null);
  const [view, setView] = useState<View>();
  const pins = useMemo(() => pinsOf(path), [path]);
  useLayoutEffect(() => {
    const { clientWidth, clientHeight } = place.current!;
    setView(viewOf(path, clientWidth, clientHeight));
  }, [path]);
  return (
    <div ref={place} className="drive-map">
      {view && (
        <MapView {...view} scrollsPage isGrouped={false} pins={pins} path={{ points: path, ...wayLook }} />
      )}
    </div>
  );
}
