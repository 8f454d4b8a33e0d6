import { useEffect, useState } from "react";
import type { PinState } from "@/data/categories/pins";
import { ThingCategoryId } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import { FleetMapGoogle } from "@/kit/maps/FleetMapGoogle";
import type { Position } from "@/kit/maps/geometry";
import { LocationMap } from "@/kit/maps/LocationMap";
import { type LivePointer, MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { ownPosition } from "@/kit/maps/own-position";
import { legendEntry, thingPin } from "@/kit/maps/pictures";
import { addressOf, reverseGeocodeAddress } from "@/kit/maps/places";
import { Piece, Pieces } from "../Piece";

const states: PinState[] = ["running", "moving", "stopped", "notConnected"];
const legends = [
  legendEntry("Running", "running"),
  legendEntry("Moving", "moving"),
  legendEntry("Stopped", "stopped"),
  legendEntry("Not Connected", "notConnected"),
];

const towns = [
  [18.52, 73.86],
  [19.07, 72.88],
  [28.61, 77.21],
  [12.97, 77.59],
  [22.57, 88.36],
  [17.38, 78.48],
] as const;

/** Some things around every town; those at work go round in it. */
const pointersAt = (turn: number, count: number): LivePointer[] =>
  Array.from({ length: count }, (_, index) => {
    const state = states[Math.floor(index / towns.length) % states.length]!;
    const [lat, lng] = towns[index % towns.length]!;
    const reach = 0.02 * Math.sqrt(index);
    const angle = index * 2.4 + (state === "moving" ? turn / 8 : 0);
    return {
      id: index + 1,
      lat: lat + reach * Math.sin(angle),
      lng: lng + reach * Math.cos(angle),
      hoverText: `Generator ${index + 1}`,
      kva: "(125 KVA)",
      icon: thingPin(ThingCategoryId.generator, state),
      is_moving: Number(state === "moving"),
      moving_start_time: 1_700_000_000,
      isDgOffline: state === "notConnected",
    };
  });

const way = Array.from({ length: 60 }, (_, index) => ({
  lat: 18.52 + index * 0.004 + 0.01 * Math.sin(index / 4),
  lng: 73.86 + index * 0.006,
}));

function LiveThings({ count }: { count: number }) {
  const [turn, setTurn] = useState(0);
  const [clicked, setClicked] = useState("");
  useEffect(() => {
    const timer = setInterval(() => setTurn((last) => last + 1), 1000);
    return () => clearInterval(timer);
  }, []);
  return (
    <>
      <div style={{ height: 420 }}>
        <MapGoogleLive
          mapPointers={pointersAt(turn, count)}
          legends={legends}
          data={{ rawData: [], modifiedResponseRaw: {} }}
          mapOnClick={(name) => setClicked(name ?? "")}
          reverseGeocode={reverseGeocodeAddress}
          calculateSpeed={() => "42.50 Kmph"}
          calculateDistance={() => "12.80 Km"}
          calculateDuration={() => "01:30 Hrs"}
        />
      </div>
      <p>Pressed: {clicked || "nothing"}</p>
    </>
  );
}

function Trip() {
  const [isOpen, setOpen] = useState(true);
  return (
    <>
      <div style={{ height: 360 }}>
        <FleetMapGoogle
          mapPointers={way.slice(0, 3).map((point, index) => ({
            ...point,
            id: index,
            hoverText: `Tanker ${index + 1}`,
            icon: thingPin(ThingCategoryId.tankerTruck, states[index + 1]!),
            isRunning: true,
          }))}
          trip_drawer_visible={isOpen}
          latLngData={way}
          zoomLevel={isOpen ? 10 : undefined}
          centerValue={isOpen ? way[30] : undefined}
          reverseGeocode={reverseGeocodeAddress}
        />
      </div>
      <AntButton onClick={() => setOpen(!isOpen)}>{isOpen ? "Close the trip" : "Show the trip"}</AntButton>
    </>
  );
}

function Location() {
  const [place, setPlace] = useState<Position>({ lat: 18.52, lng: 73.86 });
  const [address, setAddress] = useState("");
  const pick = async (position: Position) => {
    setPlace(position);
    setAddress((await addressOf(position)) ?? "");
  };
  return (
    <>
      <div style={{ height: 360 }}>
        <LocationMap
          place={place}
          zoom={12}
          center={place}
          onPick={pick}
          onPickOwn={() => ownPosition().then(pick, () => setAddress("unknown"))}
          onFind={(found) => {
            setPlace(found);
            setAddress(found.formatted_address);
          }}
        />
      </div>
      <p>
        Address: {address} ({place.lat.toFixed(4)}, {place.lng.toFixed(4)})
      </p>
    </>
  );
}

export default function Maps() {
  return (
    <Pieces>
      <Piece name="MapGoogleLive" wide>
        <LiveThings count={60} />
      </Piece>
      <Piece name="FleetMapGoogle: a trip">
        <Trip />
      </Piece>
      <Piece name="AddressTimeline">
        <AddressTimeline
          stops={["Station Road, Camp, Pune, Maharashtra", "Lonavla, Maharashtra"].map((address, index) => ({
            lat: 18.52,
            lng: 73.86,
            time: 1_700_000_000 + index * 3600,
            address,
          }))}
        />
      </Piece>
      <Piece name="LocationMap">
        <Location />
      </Piece>
      <Piece name="MapGoogleLive: no things">
        <div style={{ height: 240 }}>
          <MapGoogleLive />
        </div>
      </Piece>
    </Pieces>
  );
}
