import type { ReactNode } from "react";
import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import { App, type ButtonProps, ConfigProvider, type ThemeConfig } from "antd";
import { ServicesBridge } from "@/kit/feedback/services";
import { themeValue, useBrandColour } from "./brand";
import "./theme.css";
import "./controls.css";

/** The control kit's own spinner fades out, and after very short work it stays, unseen, in the button's name. */
const button = {
  loadingIcon: <LoadingOutlined />,
  classNames: ({ props }: { props: ButtonProps }) =>
    props.loading && !props.icon ? { icon: "spinner-over-text" } : {},
};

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
      colorSuccessBg: themeValue("--runningSoft"),
      colorError: themeValue("--stopped"),
      colorErrorBg: themeValue("--stoppedSoft"),
      colorWarning: themeValue("--warning"),
      colorWarningBg: themeValue("--warningSoft"),
      colorInfo: themeValue("--information"),
      colorInfoBg: themeValue("--informationSoft"),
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
      Collapse: { colorBorder: line, headerBg: themeValue("--surface") },
      // Seven days fit on a phone of 360 px.
      DatePicker: { cellWidth: 44, cellHeight: 28 },
      Form: { labelColor: quiet, itemMarginBottom: 16, verticalLabelPadding: "0 0 4px" },
      Layout: { bodyBg: themeValue("--ground"), headerBg: themeValue("--surface"), siderBg: text },
      Menu: {
        activeBarBorderWidth: 0,
        darkItemBg: text,
        darkPopupBg: text,
        darkSubMenuItemBg: text,
        itemSelectedBg: themeValue("--hoverColor"),
      },
      Progress: { defaultColor: themeValue("--defaultColor") },
      Table: { headerBg: themeValue("--surfaceQuiet"), headerColor: quiet, headerSplitColor: "transparent" },
      Tabs: { inkBarColor: themeValue("--defaultColor") },
    },
  };
}

/** Around the application: gives controls, messages and dialogs the colours and sizes of theme.css. */
export function ThemeProvider({ children }: { children: ReactNode }) {
  useBrandColour();
  return (
    <ConfigProvider theme={controlTheme()} card={{ variant: "borderless" }} button={button}>
      {/* Several results at once make one pile: on a phone they would cover half the page. */}
      <App component={false} notification={{ stack: { threshold: 1 } }}>
        <ServicesBridge />
        {children}
      </App>
    </ConfigProvider>
  );
}
