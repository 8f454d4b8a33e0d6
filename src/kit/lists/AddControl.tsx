import { useState } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { Button } from "antd";
import { isPhone } from "@/data/screen";
import { AddPopover } from "@/kit/actions/AddPopover";

export interface AddWay {
  label: string;
  /** False: this user may not, and the button is greyed. */
  allowed?: boolean;
  run(): void;
}

/** One to three ways to add to a list, the usual one first: buttons, of which it is the last, or a phone's round one. */
export function AddControl({ ways: all }: { ways: readonly AddWay[] }) {
  const [isOpen, setOpen] = useState(false);
  if (!isPhone()) {
    return (
      <div className="list-page-add">
        {all
          .map(({ label, allowed = true, run }, index) => (
            <Button
              key={label}
              type={index === 0 ? "primary" : "default"}
              icon={index === 0 && <PlusOutlined aria-hidden />}
              disabled={!allowed}
              onClick={() => run()}
            >
              {label}
            </Button>
          ))
          .reverse()}
      </div>
    );
  }
  const ways = all.filter(({ allowed }) => allowed !== false);
  // Whoever may go none of them sees the usual one, greyed.
  const [bottom = all[0]!, middle, top] = [...ways].reverse();
  if (!middle) {
    return (
      <button
        type="button"
        className="open-pop-list-btn"
        aria-label={bottom.label}
        disabled={bottom.allowed === false}
        onClick={() => bottom.run()}
      >
        <PlusOutlined />
      </button>
    );
  }
  return (
    <>
      {isOpen && <div className="list-page-mask" />}
      <AddPopover
        visible={isOpen}
        toggleAdd={() => setOpen(!isOpen)}
        quick2Text={top?.label}
        quick2Click={top?.run}
        quickText={middle.label}
        quickClick={middle.run}
        normalText={bottom.label}
        normalClick={bottom.run}
      />
    </>
  );
}
