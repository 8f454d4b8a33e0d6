import { isPellmoraThing } from "@/data/categories";
import { RunStatus, ThingCategoryId } from "@/data/records";
import { Asking } from "@/kit/feedback/Asking";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { NextMaintenance } from "../../live-things/NextMaintenance";
import { AssetControls } from "../../pieces/assets/AssetControls";
import { assetOf } from "../../pieces/assets/assets";
import { placeOf } from "../../pieces/pointers";
import { categoryOf, headerRecordOf } from "../../pieces/thing-header/header";
import { loadMakes } from "../../pieces/thing-header/makes";
import { thingViews } from "../../pieces/thing-views";
import { MaintenanceText } from "../../pieces/widgets/MaintenanceText";
import type { MapPanelProps } from "../panel-props";
import { CurrentAddress } from "./CurrentAddress";
import { PanelHeader } from "./PanelHeader";

function Links({ thing, goTo, canGoTo }: MapPanelProps) {
  const offered = thingViews.filter(({ view }) => canGoTo(view));
  if (offered.length === 0) return null;
  return (
    <nav className="map-panel-links" aria-label={`Views of ${thing.name}`}>
      {offered.map(({ view, name, Icon }) => (
        <button key={view} type="button" className="klvr-button-link" onClick={() => goTo(view)}>
          <Icon aria-hidden /> {name}
        </button>
      ))}
    </nav>
  );
}

function Controls({ page, thing, row, socket, totalData }: MapPanelProps) {
  const category = categoryOf(totalData.things_categories, thing);
  const context = {
    client_id: page.client_id,
    application_id: page.application_id,
    socket,
    getRemoteAccess: page.getRemoteAccess(),
    getRemoteLockAccess: Boolean(page.getRemoteLockAccess?.()),
  };
  return category && <AssetControls asset={assetOf(thing, row, category)} context={context} />;
}

const Details = ({ page, thing, row, totalData: { things_categories = [] } }: MapPanelProps) => (
  <Asking ask={() => loadMakes(page, [thing], things_categories)}>
    {({ data }) => {
      const makes = data?.[thing.category];
      const header = headerRecordOf(thing, row, things_categories, page.vendor_id, undefined, makes);
      const details = header.thing_details.filter(({ key }) => key !== "category");
      if (details.length === 0) return null;
      return (
        <p className="map-panel-details">
          {details.map(({ key, name, value }) => (
            <span key={key} title={value === "NA" ? undefined : value}>
              {name}
              {value || "-"}
            </span>
          ))}
        </p>
      );
    }}
  </Asking>
);

const Maintenance = ({ page, thing, status, live }: MapPanelProps) => (
  <NextMaintenance client_id={page.client_id} thing_id={thing.id} live={live}>
    {(text) => text && <MaintenanceText text={text} isConnected={status !== RunStatus.notConnected} />}
  </NextMaintenance>
);

/** The header of a thing of any kind: its state and switches, what it is, and where. */
export function GenericPanelHeader(props: MapPanelProps) {
  const { page, thing, row, status, isNarrow } = props;
  const { things_categories = [] } = props.totalData;
  const isOffline = status === RunStatus.notConnected;
  const isOfBrand = isPellmoraThing(thing.category, page.vendor_id);
  const place = placeOf(thing, row);
  const hasPlaceOnTop = isOfBrand && isNarrow;
  const category = categoryOf(things_categories, thing);
  const offline = !isOfBrand && <strong className="map-panel-offline">Offline</strong>;
  const controls = !isOffline && <Controls {...props} />;
  // Without switches it is one word, which needs no line of its own.
  const isWord = !category?.show_switch && !category?.show_lock;
  return (
    <PanelHeader
      {...props}
      runningName={category?.status_options?.includes("Moving") ? "Moving" : undefined}
      state={isOffline ? offline : isWord && controls}
      aside={isNarrow ? hasPlaceOnTop && <MapsOpener {...place} onlyIcon /> : !isWord && controls}
    >
      {isNarrow ? (
        !isWord && controls && <div className="map-panel-controls">{controls}</div>
      ) : (
        <Links {...props} />
      )}
      <Details {...props} />
      {!hasPlaceOnTop && !category?.no_location && (
        <CurrentAddress thing={thing} row={row}>
          {(address) => (
            <p className="map-panel-place">
              <span title={`Current location: ${address}`}>Current location: {address}</span>
              <MapsOpener {...place} onlyIcon={isNarrow} />
            </p>
          )}
        </CurrentAddress>
      )}
      {thing.category === ThingCategoryId.generator && <Maintenance {...props} />}
    </PanelHeader>
  );
}
