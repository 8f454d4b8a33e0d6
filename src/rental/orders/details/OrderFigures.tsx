import { listOf } from "@/data/lenient";
import type { RentalOrder } from "@/data/records";
import { isPhone } from "@/data/screen";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { Facts, type Fact } from "@/kit/text/Facts";
import { Figures } from "@/kit/text/Figures";
import { PriceGroups } from "./BillingDetailsModal";
import { createKpiData, createMobileInfoData, type Figure, type ShownOrder } from "./figures";
import type { HeaderData } from "./header";

const factOf = ({ name, value, note, position }: Figure): Fact => [
  name,
  <div key={name} className={name === "Address" ? "order-address" : undefined}>
    {position && <MapsOpener lat={position.lat} lng={position.long} onlyIcon={Boolean(value)} />}
    <span>{value}</span>
    {note && <small>{note}</small>}
  </div>,
];

export const FigureTiles = ({ figures }: { figures: readonly Figure[] }) => (
  <Figures
    className="order-tiles"
    figures={figures.map((figure) => {
      const [name, value] = factOf(figure);
      return { name, value };
    })}
  />
);

/** The KPIs; a phone has them without the dates, which its list of information holds. */
export function OrderFigures({ shown, header }: { shown: ShownOrder; header: HeaderData }) {
  const { isTestDrive, isRentalStore } = shown.vendor;
  const information = isPhone() ? createMobileInfoData(shown, header) : [];
  const kpis = createKpiData(shown).filter(({ name }) => !information.some((other) => other.name === name));
  return (
    <>
      {!(isPhone() && isTestDrive) && (
        <section className="klvr-card">
          <FigureTiles figures={kpis} />
        </section>
      )}
      {isPhone() && (
        <section className="klvr-card order-information">
          <Facts facts={information.map(factOf)} />
          {!isTestDrive && !isRentalStore && <PriceGroups shown={shown} />}
        </section>
      )}
    </>
  );
}

export function OrderItems({ order }: { order: RentalOrder }) {
  const items = listOf(order.inventory_items);
  return (
    items.length > 0 && (
      <section className="klvr-card order-section">
        <h2>Items</h2>
        <FigureTiles
          figures={items.map(({ name, quantity, unit }) => ({
            name: name || "-",
            value: `${quantity ?? "-"} ${unit ?? ""}`,
          }))}
        />
      </section>
    )
  );
}
