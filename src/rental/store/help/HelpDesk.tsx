import type { MouseEvent, ReactNode } from "react";
import RightOutlined from "@ant-design/icons/RightOutlined";
import { digitsOf } from "@/data/contacts";
import { settings } from "@/data/settings";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { Facts } from "@/kit/text/Facts";
import { phone } from "@/phone";
import "../store.css";

/** For the phone's own dialler, mail or messenger. */
function SystemLink({ href, children }: { href: string; children: ReactNode }) {
  const open = (event: MouseEvent) => {
    if (phone.platform === "browser") return;
    event.preventDefault();
    phone.openOutside(href);
  };
  return (
    <a href={href} target="_system" rel="noreferrer" onClick={open}>
      {children}
    </a>
  );
}

export function HelpDesk() {
  const [primary = "", second] = settings.STORE_SUPPORT_PHONES;
  const email = settings.STORE_SUPPORT_EMAIL;
  const calls = (
    <>
      <SystemLink href={`tel:+${digitsOf(primary)}`}>{primary} (Primary)</SystemLink>
      {second && <SystemLink href={`tel:+${digitsOf(second)}`}>{second}</SystemLink>}
    </>
  );
  const message = (
    <SystemLink href={`${settings.MESSAGING_SEND_URL}?phone=${digitsOf(primary)}`}>{primary}</SystemLink>
  );
  const mail = <SystemLink href={`mailto:${email}`}>{email}</SystemLink>;
  return (
    <div id="store_help_page" className="store-page">
      <h1>Help & Support</h1>
      <p className="store-quiet">You can contact us between 10 AM and 7 PM for any queries or assistance.</p>
      <section className="klvr-card store-contacts">
        <Facts
          facts={[
            primary !== "" && ["Phone", calls],
            primary !== "" && ["WhatsApp", message],
            email !== "" && ["Email", mail],
          ]}
        />
      </section>
      <section className="klvr-card store-legal">
        <h2>Legal</h2>
        <OutsideLink href={settings.STORE_TERMS_URL}>
          Terms & Conditions <RightOutlined aria-hidden />
        </OutsideLink>
        <OutsideLink href={settings.STORE_PRIVACY_POLICY_URL}>
          Privacy Policy <RightOutlined aria-hidden />
        </OutsideLink>
      </section>
    </div>
  );
}
