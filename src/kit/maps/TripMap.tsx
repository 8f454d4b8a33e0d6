import { useLayoutEffect, useRef, useState } from "react";
import { FleetMapGoogle } from "./FleetMapGoogle";
import type { Position } from "./geometry";
import { type View, viewOf } from "./view";

/** One finished trip with its ends, wholly in sight. Its class gives it a height. */
export function TripMap({ path, className }: { path: readonly Position[]; className: string }) {
  const place = useRef<HTMLDivElement>(null);
  const [view, setView] = useState<View>();
  useLayoutEffect(() => {
    const { clientWidth, clientHeight } = place.current!;
    setView(viewOf(path, clientWidth, clientHeight));
  }, [path]);
  return (
    <div ref={place} className={className}>
      {view && (
        <FleetMapGoogle
          trip_drawer_visible
          isGrouped={false}
          scrollsPage
          latLngData={path}
          zoomLevel={view.zoom}
          centerValue={view.center}
        />
      )}
    </div>
  );
}
