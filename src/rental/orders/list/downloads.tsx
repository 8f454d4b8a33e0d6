import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import FilePdfOutlined from "@ant-design/icons/FilePdfOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { ReportDownload, type ReportFile } from "@/reports";
import type { OrdersHost } from "../host";
import { askOrders, type OrderFilters } from "../request";
import { currencyOf } from "../rules";
import { getSelectedFiltersString } from "./filters";
import { orderListReport, plainOrderList, REPORT_PAGING } from "./report";

const settingOf = ({ page, vendor }: OrdersHost) => ({
  client_name: page.client_name ?? "",
  currency: currencyOf(page),
  vendor,
});

/** The orders that the filters leave, in any format. */
export function OrderListReportButton({ host, filters }: { host: OrdersHost; filters: OrderFilters }) {
  const { page, vendor, people } = host;
  const prepare = async (): Promise<ReportFile> => ({
    description: orderListReport(await askOrders(vendor, REPORT_PAGING, filters), {
      ...settingOf(host),
      salesExecutiveList: people.salesExecutiveList,
      filtersText: getSelectedFiltersString(filters, vendor, people),
    }),
    look: { is_white_label: page.is_white_label, vendor_name: page.client_name },
  });
  return (
    <ReportDownload name="Order List" subject={filters} prepare={prepare}>
      {(download, isBusy) => (
        <AntButton aria-label="Report" icon={<DownloadOutlined />} loading={isBusy} onClick={download}>
          Report
        </AntButton>
      )}
    </ReportDownload>
  );
}

/** All orders, whatever the filters. */
export function OrdersPdfButton({ host }: { host: OrdersHost }) {
  const setting = settingOf(host);
  const downloadOrdersListPdf = async (): Promise<ReportFile> => {
    const [list, { plainPdf }] = await Promise.all([
      askOrders(host.vendor, REPORT_PAGING),
      import("../plain-pdf"),
    ]);
    const blob = await plainPdf(plainOrderList(list, setting));
    return { blob, name: `Rental Order List Report for ${setting.client_name}.pdf` };
  };
  return (
    <ReportDownload formats={["pdf"]} prepare={downloadOrdersListPdf}>
      {(download, isBusy) => (
        <AntButton
          aria-label="All orders as PDF"
          icon={<FilePdfOutlined />}
          loading={isBusy}
          onClick={download}
        />
      )}
    </ReportDownload>
  );
}
