import type { ReactNode } from "react";
import "./FormActions.css";

/** The buttons of a form that fills a page, the saving one last. They stay in reach all down the form. */
export const FormActions = ({ children }: { children: ReactNode }) => (
  <div className="form-actions">{children}</div>
);
