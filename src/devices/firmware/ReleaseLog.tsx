import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { getFirmwareReleaseLog } from "@/data/endpoints/devices";
import type { FirmwareDeviceType, FirmwareRelease, FirmwareReleaseLog } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { isWebAddress } from "@/data/web-address";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { Facts } from "@/kit/text/Facts";
import { needsProductModel } from "../shared/firmware";
import { circuitNamesOf } from "./builds";

interface Props {
  client_id: number;
  type: FirmwareDeviceType;
  build: FirmwareRelease;
}

const listed = (items: readonly (string | number)[] | undefined) => items?.join(", ") || "NA";

function Log({ type, build, release_log, bugs, file_path }: Props & Partial<FirmwareReleaseLog>) {
  const features = release_log?.features ?? [];
  if (![features, release_log?.bugfixes, bugs].some((list) => list?.length)) {
    return <NoDataComponent text="No firmwares found." />;
  }
  return (
    <>
      <div className="firmware-log-head">
        <h3>Release Log</h3>
        {isWebAddress(build.download_link) && (
          <OutsideLink className="klvr-button" href={build.download_link}>
            <DownloadOutlined aria-hidden /> Download
          </OutsideLink>
        )}
      </div>
      <Facts
        facts={[
          ["File name:", file_path?.split("/").pop() || "No file found"],
          ["Supported circuit versions:", listed(circuitNamesOf(type, build))],
          needsProductModel(type.id) && ["Supported product models:", listed(build.product_models)],
          [
            "Features:",
            features.length > 0 ? features.map((text) => <p key={text}>{text}</p>) : "No data found.",
          ],
        ]}
      />
    </>
  );
}

export function ReleaseLog(props: Props) {
  const { client_id, build } = props;
  return (
    <Asked
      question={build.id}
      ask={() => replyOf(getFirmwareReleaseLog({ customer_id: client_id, firmware_id: build.id }))}
    >
      {(log) => <Log {...log} {...props} />}
    </Asked>
  );
}
