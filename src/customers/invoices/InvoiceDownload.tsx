import { useState } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import type { Invoice } from "@/data/records";
import { getSessionFile } from "@/data/requests/session-file";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { notifyUser } from "@/kit/feedback/notify-user";
import { phone } from "@/phone";
import { invoiceAddress } from "./invoice-address";

const LOOK = "klvr-icon-button klvr-icon-button-quiet";

async function saveInvoice(address: string, number: string) {
  try {
    const saved = await phone.saveFile(`${number}.pdf`, await getSessionFile(address));
    if (saved === "saved") notifyUser("success", "The invoice is downloaded");
  } catch {
    notifyUser("error", "The invoice could not be downloaded.");
  }
}

/** A link, except on a phone: its browser isn't signed in. */
export function InvoiceDownload({ number, pdf_link }: Invoice) {
  const [isBusy, setBusy] = useState(false);
  const address = invoiceAddress(pdf_link);
  const icon = <DownloadOutlined aria-label={`Download invoice ${number}`} />;
  if (!address) return "-";
  if (!phone.http) {
    return (
      <OutsideLink className={LOOK} href={address} download>
        {icon}
      </OutsideLink>
    );
  }
  const save = () => {
    setBusy(true);
    void saveInvoice(address, number).finally(() => setBusy(false));
  };
  return (
    <button type="button" className={LOOK} disabled={isBusy} onClick={save}>
      {icon}
    </button>
  );
}
