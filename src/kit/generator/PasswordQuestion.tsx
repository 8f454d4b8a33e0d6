import { type ReactNode, useState } from "react";
import LockOutlined from "@ant-design/icons/LockOutlined";
import { done } from "@/data/requests/outcome";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { DialogFields } from "@/kit/dialogs/DialogFields";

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
        <DialogFields
          fields={[{ id: "password", type: "password", subTitle: text, placeholder: "Enter Password" }]}
          values={{ password }}
          onChange={(_id, typed) => setPassword(typed)}
          onSubmit={answer}
        />
      )}
    </ActionDialog>
  );
}
