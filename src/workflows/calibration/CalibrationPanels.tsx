import type { ReactNode } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import type { CalibrationRunDetails, Thing } from "@/data/records";
import { isPhone } from "@/data/screen";
import { isWebAddress } from "@/data/web-address";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntTable } from "@/kit/controls/AntTable";
import { AntTimeline } from "@/kit/controls/AntTimeline";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { type Fact, Facts } from "@/kit/text/Facts";
import { equipmentOf, getStages, makeFinalGraphData, rawTableData } from "./run";

const Panel = ({ title, area, children }: { title: string; area: string; children: ReactNode }) => (
  <section className={`klvr-card calibration-${area}`}>
    <h3>{title}</h3>
    {children}
  </section>
);

const CalibrationNotStarted = () => <NoDataComponent text="Not started" />;

const documentOf = (name: string, link: string | undefined) =>
  isWebAddress(link) ? (
    <OutsideLink href={link}>
      {name} <DownloadOutlined aria-hidden />
    </OutsideLink>
  ) : (
    name
  );

interface Props {
  run: CalibrationRunDetails;
  thing?: Thing;
  /** The things could not be loaded: what is missing is not known to be "NA". */
  lacksThings?: boolean;
}

export function CalibrationPanels({ run, thing, lacksThings }: Props) {
  const { analyzer, cylinder, certificateLink, docs } = equipmentOf(run, thing);
  const stages = getStages(run);
  const { columns, rows } = rawTableData(run, thing);
  const graph = makeFinalGraphData(run, thing, isPhone() ? 2 : undefined);
  const cylinderFacts = { ...cylinder, Certification: documentOf(cylinder.Certification, certificateLink) };
  const analyzerFacts: (Fact | false)[] = [
    ["Make", analyzer.make],
    ["Model No", analyzer.model],
    ["Serial No", analyzer.serial],
    ["Analyzer Status", analyzer.status],
    ["Certification", analyzer.certification],
    ["Parameters", analyzer.parameters],
    docs.length > 0 && [
      "Other Documents",
      docs.map(({ name, link }) => <p key={link}>{documentOf(name, link)}</p>),
    ],
  ];
  const unlessLacking = (ofThing: ReactNode) =>
    lacksThings ? <NoDataComponent text="Could not be loaded" /> : ofThing;
  return (
    <div className="calibration-panels">
      <Panel title="Analyzer Details" area="analyzer">
        {unlessLacking(<Facts facts={analyzerFacts} />)}
      </Panel>
      <Panel title="Stages" area="stages">
        {stages.length > 0 ? (
          <AntTimeline
            items={stages.map(({ name, time }) => ({
              content: (
                <>
                  {name}
                  <small>{time}</small>
                </>
              ),
            }))}
          />
        ) : (
          <CalibrationNotStarted />
        )}
      </Panel>
      <Panel title="Real-time Values" area="values">
        {rows.length > 0 ? (
          unlessLacking(
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard has to reach what scrolls
            <div className="calibration-readings" tabIndex={0}>
              <AntTable size="small" pagination={false} columns={columns} dataSource={rows} />
            </div>,
          )
        ) : (
          <CalibrationNotStarted />
        )}
      </Panel>
      <Panel title="Cylinder Details" area="cylinder">
        {unlessLacking(<Facts facts={Object.entries(cylinderFacts)} />)}
      </Panel>
      <Panel title="Parameter Trends" area="trends">
        {rows.length > 0 ? (
          unlessLacking(<GraphHighcharts key={String(run.gas)} graphData={graph} />)
        ) : (
          <CalibrationNotStarted />
        )}
      </Panel>
    </div>
  );
}
