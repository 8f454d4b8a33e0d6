import { createRef } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { ReportController } from "@/kit/report/ReportController";
import type { ReportDescriptor } from "@/kit/report/description";

const start = Date.UTC(2026, 2, 1, 0, 30);
const big: ReportDescriptor = {
  file_name: "Big",
  conf: [
    { child: [{ compo: "Text", pdf_size: 14, type: "bold" }] },
    ...Array.from({ length: 3 }, (_, i) => ({ child: [{ compo: "Graph" as const, pdf_top_line: i === 1, props: { id: `g${i}` } }] })),
    { child: [{ compo: "Table", table_new_page: true, pdf_table_break: { col_no: 6, row_no: 20 }, datatype: { c3: "number::1" }, props: { shadow: false, columns: Array.from({ length: 10 }, (_, c) => ({ title: `Fuel Consumed ${c} (L)`, dataIndex: `c${c}` })) } }] },
    { child: [{ compo: "Text", pdf_bottom_line: true }] },
  ],
  data: [
    [{ textData: ["A title without a band, which is first on its page", "A long line of the machine: " + "Make - Corvane | Model - X125 | ".repeat(9)] }],
    ...Array.from({ length: 3 }, (_, i) => [{ chart: { type: i ? "pie" : "area", width: 1280, height: 300 }, title: { text: `Chart ${i}` }, xAxis: { type: "datetime" as const }, series: [{ type: i ? ("pie" as const) : ("area" as const), name: "Runs", data: i ? [["Running", 12], ["Stopped", 30]] : Array.from({ length: 50 }, (_, p) => [start + p * 3600000, p % 9]) }] }]),
    [Array.from({ length: 3000 }, (_, r) => Object.fromEntries(Array.from({ length: 10 }, (_, c) => [`c${c}`, c ? r * c * 1.01 : `Row ${r}`])))],
    [{ textData: Array.from({ length: 60 }, (_, l) => `Line ${l} after the table`) }],
  ],
};
const one = createRef<ReportController>();

export default function Trial() {
  return (
    <>
      <AntButton onClick={async () => {
        const t = performance.now();
        await one.current!.exportPDF({ header: { left: { text: "Kelvra for Dairies", svg_img: "images/kelvra-logo.svg" }, right: { text: "Northlight" } }, footer: { left: { img_url: "images/kelvra-logo.svg", width: 20, height: 8, text: "left foot" }, right: { width: 20, height: 8, text: "right foot" } } });
        console.warn("pdf ms", performance.now() - t);
      }}>Big PDF</AntButton>
      <AntButton onClick={async () => { const t = performance.now(); await one.current!.exportXLSX(null, { maxCellMergeCount: 20 }); console.warn("xlsx ms", performance.now() - t); }}>Big XLSX</AntButton>
      <AntButton onClick={async () => { const t = performance.now(); await one.current!.exportCSV(); console.warn("csv ms", performance.now() - t); }}>Big CSV</AntButton>
      <ReportController ref={one} {...big} parameters={[]} is_white_label vendor_name="Дом Energy" graph_download_width={160} graph_download_height={100} skeleton onExportReady={() => console.warn("ready")} />
    </>
  );
}
