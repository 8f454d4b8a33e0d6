export interface Message {
  text: string;
  isError: boolean;
}

export const errorOf = (text?: string): Message | undefined => (text ? { text, isError: true } : undefined);
export const codeSent: Message = { text: "OTP sent successfully!", isError: false };
/** It goes when the next code can be asked for. */
export const withoutCodeSent = ({ message }: { message?: Message }) => ({
  message: message === codeSent ? undefined : message,
});

export function MessageLine({ message }: { message?: Message }) {
  if (!message) return null;
  return (
    <p id="error_msg" role="alert" className={message.isError ? "klvr-error" : "sign-in-success"}>
      {message.text}
    </p>
  );
}
