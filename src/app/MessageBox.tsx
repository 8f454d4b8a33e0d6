import { NetworkReturn } from "@/kit/feedback/NetworkReturn";
import "./message-box.css";

interface Props {
  message: string;
  onRetry(): void;
  /** Offered where somebody else may have more luck than this user. */
  onSignOut?(): void;
}

/** Stands in place of the whole application when the platform does not let the user in. */
export function MessageBox({ message, onRetry, onSignOut }: Props) {
  return (
    <main className="message-box">
      <NetworkReturn onReturn={onRetry} />
      <div className="klvr-card message-box-card" role="alert">
        <svg width="56" height="56" viewBox="0 0 56 56" aria-hidden="true">
          <rect
            x="12"
            y="25"
            width="32"
            height="23"
            rx="5"
            fill="none"
            stroke="currentColor"
            strokeWidth="3"
          />
          <path d="M19 25v-6a9 9 0 0 1 18 0v6M28 34v6" fill="none" stroke="currentColor" strokeWidth="3" />
        </svg>
        <p>{message}</p>
        <button type="button" className="klvr-button klvr-button-primary" onClick={onRetry}>
          Try again
        </button>
        {onSignOut && (
          <button type="button" className="klvr-button-link" onClick={onSignOut}>
            Sign in as somebody else
          </button>
        )}
      </div>
    </main>
  );
}
