import type { ReactNode } from "react";
import { AntInput } from "@/kit/controls/AntInput";
import { AntInputPassword } from "@/kit/controls/AntInputPassword";

export interface DialogField {
  id: string;
  type?: string;
  subTitle?: ReactNode;
  placeholder?: string;
  /** Offers "Forgot Password" after the field. */
  passwordReset?: boolean;
}

interface Props {
  fields: DialogField[];
  values: Record<string, string>;
  onChange: (id: string, text: string) => void;
  onSubmit: () => void;
  onReset?: () => void;
}

/** The fields of a dialog, each under its own line of text. */
export const DialogFields = ({ fields, values, onChange, onSubmit, onReset }: Props) =>
  fields.map(({ id, type, subTitle, placeholder, passwordReset }) => {
    const Field = type === "password" ? AntInputPassword : AntInput;
    return (
      <div key={id} className="dialog-field">
        <label htmlFor={`dialog-${id}`} className="password-mid">
          {subTitle}
        </label>
        <Field
          id={`dialog-${id}`}
          type={type === "password" ? undefined : type}
          autoComplete={type === "password" ? "current-password" : undefined}
          placeholder={placeholder}
          value={values[id] ?? ""}
          onChange={(event) => onChange(id, event.target.value)}
          onPressEnter={onSubmit}
        />
        {passwordReset && (
          <button type="button" id="password-reset" className="klvr-button-link" onClick={onReset}>
            Forgot Password
          </button>
        )}
      </div>
    );
  });
