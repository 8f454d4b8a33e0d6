import { getStorageItem } from "@/data/storage";

/** Says whose sign-in goes on: the form around it looks as if nobody were signed in. */
export function TryAgain({ onClick }: { onClick(): void }) {
  const name = getStorageItem("User-Name");
  return (
    <button type="button" className="klvr-button" onClick={onClick}>
      {name ? `Try again as ${name}` : "Try again"}
    </button>
  );
}
