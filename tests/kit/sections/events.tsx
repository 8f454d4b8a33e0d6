import { useState } from "react";
import { formatTime } from "@/data/time";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { Piece, Pieces } from "../Piece";

const types = [
  { id: 1, name: "violations" },
  { id: 2, name: "activity" },
  { id: 4, name: "faults" },
];
const texts = ["Low Fuel", "Generator Started", "PM<sub>2.5</sub> above its limit", "Fuel Filled"];

function events(count: number) {
  const now = Math.floor(Date.now() / 1000);
  return Array.from({ length: count }, (_, index) => {
    const unixDate = now - index * 9000;
    return {
      name: `Generator ${(index % 7) + 1}`,
      event: texts[index % texts.length]!,
      type: (index % 2) + 1,
      tags: ["Activity"],
      unixDate,
      date: formatTime(unixDate, "DD MMM YYYY, HH:mm"),
    };
  });
}

export default function Events() {
  const [type, setType] = useState(2);
  const [items] = useState(() => events(400));
  const panel = { type: types, selectedTab: type, eventChange: setType, threshold: 20, viewMore: true };
  return (
    <Pieces>
      <Piece name="EventActivityPanel: many things">
        <EventActivityPanel {...panel} data={items} />
      </Piece>
      <Piece name="EventActivityPanel: one thing">
        <EventActivityPanel {...panel} data={items.slice(0, 12)} singleThingActivity />
      </Piece>
      <Piece name="EventActivityPanel: nothing">
        <EventActivityPanel {...panel} />
      </Piece>
      <Piece name="NoDataComponent">
        <NoDataComponent />
      </Piece>
      <Piece name="NoDataComponent: device, with a link">
        <NoDataComponent page_name="device" link="/devices" />
      </Piece>
    </Pieces>
  );
}
