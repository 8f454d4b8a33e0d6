import BugOutlined from "@ant-design/icons/BugOutlined";
import { readQuery } from "@/data/page-paths";
import { PageHeading } from "@/kit/text/PageHeading";
import { DeviceDebug } from "../debug/DeviceDebug";
import type { DevicePageProps } from "../shared/paths";

/** Takes the place of a list on the debug address of one of its devices. */
export function DebugOfDevice({ page }: { page: DevicePageProps }) {
  const query = readQuery(page.location.search);
  const { device_qr_code, type_name } = query;
  const device_id = page.match.params["device_id"] ?? query["device_id"] ?? "";
  return (
    <div id="kelvra_iot_platform_device" className="list-page">
      <PageHeading
        title={
          <>
            <BugOutlined aria-hidden /> Debug details for {device_qr_code ?? `device ${device_id}`}
          </>
        }
        detail={type_name}
      />
      <DeviceDebug key={device_id} page={page} deviceDetails={{ device_id, device_qr_code }} />
    </div>
  );
}
