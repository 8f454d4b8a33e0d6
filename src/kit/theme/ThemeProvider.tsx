import type { ReactNode } from "react";
import { App, ConfigProvider, type ThemeConfig } from "antd";
import { ServicesBridge } from "@/kit/feedback/services";
import { themeValue, useBrandColour } from "./brand";
import "./theme.css";
import "./controls.css";

/** The control kit computes with its colours, so it needs values where style sheets use names. */
function controlTheme(): ThemeConfig {
  const text = themeValue("--text");
  const quiet = themeValue("--textQuiet");
  const line = themeValue("--line");
  const strong = themeValue("--brandStrong");
  const sizes = {
    fontSize: 14,
    controlHeight: 40,
    controlHeightSM: 32,
    controlHeightLG: 48,
    borderRadius: 8,
    borderRadiusLG: 12,
  };
  // Without the style sheet (in unit tests) the kit's own colours serve.
  if (!text) return { hashed: false, token: sizes };
  return {
    hashed: false,
    token: {
      ...sizes,
      fontFamily: themeValue("--fontFamily"),
      colorPrimary: strong,
      colorLink: strong,
      colorLinkHover: themeValue("--brandStrongHover"),
      colorSuccess: themeValue("--running"),
      colorError: themeValue("--stopped"),
      colorWarning: themeValue("--warning"),
      colorInfo: themeValue("--information"),
      colorText: text,
      colorTextHeading: text,
      colorTextSecondary: quiet,
      colorTextTertiary: quiet,
      colorTextDescription: quiet,
      colorTextPlaceholder: quiet,
      colorTextDisabled: themeValue("--textDisabled"),
      colorBgLayout: themeValue("--ground"),
      colorBgSpotlight: themeValue("--surfaceDark"),
      colorBgMask: themeValue("--mask"),
      colorBorder: themeValue("--lineStrong"),
      colorBorderSecondary: line,
      colorSplit: line,
      controlItemBgActive: themeValue("--hoverColor"),
      controlItemBgActiveHover: themeValue("--hoverColor"),
    },
    components: {
      Layout: { bodyBg: themeValue("--ground"), headerBg: themeValue("--surface"), siderBg: text },
      Menu: { darkItemBg: text, darkSubMenuItemBg: text, itemSelectedBg: themeValue("--hoverColor") },
      Table: { headerBg: themeValue("--surfaceQuiet"), headerColor: quiet, headerSplitColor: "transparent" },
      Tabs: { inkBarColor: themeValue("--defaultColor") },
    },
  };
}

/** Around the application: gives controls, messages and dialogs the colours and sizes of theme.css. */
export function ThemeProvider({ children }: { children: ReactNode }) {
  useBrandColour();
  return (
    <ConfigProvider theme={controlTheme()}>
      <App component={false}>
        <ServicesBridge />
        {children}
      </App>
    </ConfigProvider>
  );
}
