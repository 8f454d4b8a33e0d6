import type { ReactNode } from "react";
import { AntCollapse } from "@/kit/controls/AntCollapse";
import { AntPanel } from "@/kit/controls/AntPanel";

export interface MobileSection {
  header: string;
  /** Without any there is nothing to unfold. */
  content: ReactNode;
}

/** On a phone each section waits behind its name, and asks for its data when it is first opened. */
export const GeneratorMobileSections = ({ sections }: { sections: readonly MobileSection[] }) => (
  <AntCollapse className="generator-mobile-sections" expandIconPosition="end">
    {sections
      .filter(({ content }) => content)
      .map(({ header, content }) => (
        <AntPanel key={header} header={header}>
          {content}
        </AntPanel>
      ))}
  </AntCollapse>
);
