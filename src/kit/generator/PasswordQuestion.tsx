import { type ReactNode, useState } from "react";
import LockOutlined from "@ant-design/icons/LockOutlined";
import { done } from "@/data/requests/outcome";
import { AntInputPassword } from "@/kit/controls/AntInputPassword";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";

interface Props {
  title: ReactNode;
  machine?: string;
  text: ReactNode;
  onAnswer(password: string): void;
  onClose(): void;
}

/** Asks for the password of one command. It stays as it was opened, whatever the machine does meanwhile. */
export function PasswordQuestion({ title, machine, text, onAnswer, onClose }: Props) {
  const [password, setPassword] = useState("");
  const submit = async () => {
    onAnswer(password);
    return done({});
  };
  return (
    <ActionDialog
      icon={<LockOutlined />}
      title={title}
      about={machine ?? null}
      okText="Apply Changes"
      cancelText="Close"
      submit={submit}
      onClose={onClose}
    >
      {(answer) => (
        <>
          <label htmlFor="command-password" className="password-mid">
            {text}
          </label>
          <AntInputPassword
            id="command-password"
            autoComplete="current-password"
            placeholder="Enter Password"
            value={password}
            onChange={(event) => setPassword(event.target.value)}
            onPressEnter={answer}
          />
        </>
      )}
    </ActionDialog>
  );
}
