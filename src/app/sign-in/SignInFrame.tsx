import type { ReactNode } from "react";
import type { Brand } from "./brands";

interface Props {
  brand: Brand;
  version: string;
  children: ReactNode;
}

/** The brand's page around the form. */
export function SignInFrame({ brand, version, children }: Props) {
  return (
    <main className={`sign-in ${brand.className}`}>
      {brand.logo ? (
        <h1>
          <img className="sign-in-logo" src={brand.logo.src} alt={`${brand.logo.name}: Login`} />
        </h1>
      ) : (
        <h1>Login</h1>
      )}
      <div className="klvr-card sign-in-panel">{children}</div>
      <footer>
        {/* The phone's shell may write into this element: it holds one text and nothing else. */}
        <span id="app_version">{`Version ${version}`}</span>
        {brand.isPoweredByKelvra && <span>Powered By Kelvra</span>}
        <img className="sign-in-end-logo" src={brand.endLogo.src} alt={brand.endLogo.name} />
      </footer>
    </main>
  );
}
