import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import "./BillCalculationExample.css";

const getExampleData = (currency: string) => [
  {
    heading: "One time price",
    paragraph: "Billed once for the whole order, however long it runs.",
    list: [`Price: ${currency} 5000`],
    final: "Bill of the order:",
    final_span: `${currency} 5000`,
  },
  {
    heading: "Fixed price",
    paragraph: "Billed for each thing in each billing cycle, however much it is used.",
    list: [`Price/week: ${currency} 1000`, "1 thing for 4 weeks"],
    final: "Bill of the order: 4 × 1000 =",
    final_span: `${currency} 4000`,
  },
  {
    heading: "Variable price",
    paragraph: "The price covers each thing's use up to a limit. What goes beyond it is billed extra.",
    list: [
      "Runhour limit/thing/week: 56 Hrs",
      `Price/thing/week: ${currency} 12600`,
      `Price/extra runhour/thing: ${currency} 120`,
      "1 thing runs for 60 Hrs in a week",
    ],
    final: "Bill of that week: 12600 + 4 × 120 =",
    final_span: `${currency} 13080`,
  },
];

/** Open as long as it is mounted. */
export function BillCalculationExample({ currency, onClose }: { currency: string; onClose(): void }) {
  const entries = getExampleData(currency).map(({ heading, paragraph, list, final, final_span }) => (
    <section key={heading} className="bill-example">
      <h3>{heading}</h3>
      <p>{paragraph}</p>
      <ul>
        {list.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      <p>
        {final} <strong>{final_span}</strong>
      </p>
    </section>
  ));
  return (
    <DialogFrame icon={<FileTextOutlined />} title="Bill Calculation Example" onClose={onClose}>
      {entries}
    </DialogFrame>
  );
}
