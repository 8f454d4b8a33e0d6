import { useState } from "react";
import { readCookie } from "@/data/socket";
import { getStorageItem, hasStorage, setStorageItem } from "@/data/storage";

const CONSENT = "KelvraEssentialCookies";
const LIFETIME_DAYS = 9_999_999;

/** Where nothing can be stored there is nothing to consent to. */
const isAsked = () => hasStorage() && !getStorageItem(CONSENT) && readCookie(CONSENT) === null;

/** Some phones' web views keep no cookies of their own. */
const accept = () => {
  setStorageItem(CONSENT, "accept");
  document.cookie = `${CONSENT}=accept; path=/; max-age=${LIFETIME_DAYS * 86_400}; SameSite=Lax`;
};

export function CookieBanner() {
  const [isShown, setIsShown] = useState(isAsked);
  if (!isShown) return null;
  return (
    <section className="frame-notice" aria-label="Cookies">
      <span>Cookies keep you signed in.</span>
      <button
        type="button"
        className="klvr-button"
        onClick={() => {
          accept();
          setIsShown(false);
        }}
      >
        Accept
      </button>
    </section>
  );
}
