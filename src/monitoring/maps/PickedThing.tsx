import { Component, createElement, createRef } from "react";
import { AntTabPane } from "@/kit/controls/AntTabPane";
import { AntTabs } from "@/kit/controls/AntTabs";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { PickOptions, SheetTab } from "./options";
import type { MapPanelProps } from "./panel-props";

interface Props extends Pick<PickOptions, "Header" | "Panel"> {
  panel: MapPanelProps;
  tabs: readonly SheetTab[];
  open?: SheetTab;
  onTab(key: string): void;
}

/** Header, tabs and panel of one thing, in the drawer or as the sheet. */
export class PickedThing extends Component<Props> {
  private readonly place = createRef<HTMLElement>();

  /** What was pressed is out of sight now: keyboard and screen reader go on here. */
  override componentDidMount() {
    this.place.current?.focus({ preventScroll: true });
  }

  override render() {
    const { Header, Panel, panel, tabs, open, onTab } = this.props;
    const waiting = <SkeletonRows count={3} />;
    return (
      <section className="map-picked" aria-label={panel.thing.name} tabIndex={-1} ref={this.place}>
        {Header && <Header {...panel} />}
        {tabs.length > 1 && (
          <AntTabs className="map-tabs" activeKey={open?.key} onChange={onTab}>
            {tabs.map(({ key, name }) => (
              <AntTabPane key={key} tab={name} />
            ))}
          </AntTabs>
        )}
        <div className="map-panel" hidden={Boolean(open?.Body ?? open?.showsMap)}>
          <LazyPart name="The panel" waiting={waiting}>
            <Panel {...panel} />
          </LazyPart>
        </div>
        {open?.Body && (
          <div className="map-panel map-tab-body" key={open.key}>
            <LazyPart name={open.name} waiting={waiting}>
              {createElement(open.Body, panel)}
            </LazyPart>
          </div>
        )}
      </section>
    );
  }
}
