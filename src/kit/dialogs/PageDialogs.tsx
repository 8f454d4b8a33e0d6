import { createContext, useState, type ReactNode } from "react";

/** Shows a dialog on behalf of something that may leave the page meanwhile, such as the row of a list. */
export const ShowOnPage = createContext<((dialog: ReactNode) => void) | undefined>(undefined);

/** Holds the dialogs that its content opens: they stay until they are answered, whatever the content does. */
export function PageDialogs({ children }: { children: ReactNode }) {
  const [dialog, show] = useState<ReactNode>();
  return (
    <ShowOnPage value={show}>
      {children}
      {dialog}
    </ShowOnPage>
  );
}
