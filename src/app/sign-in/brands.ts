import { PELLMORA_PACKAGE, QUENBY_PACKAGE } from "@/data/access";
import { settings } from "@/data/settings";

/** How the sign-in page looks in one of the branded packages of the phone app. */
export interface Brand {
  className: string;
  buttonClass: string;
  /** Shown in place of the heading. */
  logo?: { src: string; name: string };
  endLogo: { src: string; name: string };
  isPoweredByKelvra: boolean;
  apiKey: string;
  forgotPasswordUrl: string;
}

const kelvra: Brand = {
  className: "",
  buttonClass: "",
  endLogo: { src: "./images/kelvra-logo-white.svg", name: "Kelvra" },
  isPoweredByKelvra: true,
  apiKey: settings.SIGN_IN_API_KEY,
  forgotPasswordUrl: settings.FORGOT_PASSWORD_URL,
};

const brands: Record<string, Brand> = {
  [QUENBY_PACKAGE]: {
    className: "sign-in-quenby",
    buttonClass: "yellow-login-button",
    logo: { src: "./images/quenby-wordmark-white.svg", name: "Quenby" },
    endLogo: { src: "./images/quenby-logo-white.svg", name: "Quenby" },
    isPoweredByKelvra: false,
    apiKey: settings.QUENBY_SIGN_IN_API_KEY,
    forgotPasswordUrl: settings.QUENBY_FORGOT_PASSWORD_URL,
  },
  [PELLMORA_PACKAGE]: {
    ...kelvra,
    className: "sign-in-pellmora",
    buttonClass: "pellmora-login-button",
    logo: { src: "./images/pellmora-logo-white.svg", name: "Pellmora" },
  },
};

export const brandOf = (packageName = "") => brands[packageName] ?? kelvra;
