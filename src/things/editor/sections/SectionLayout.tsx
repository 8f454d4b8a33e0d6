import { Component, createRef, type ReactNode } from "react";
import CheckCircleFilled from "@ant-design/icons/CheckCircleFilled";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import MenuFoldOutlined from "@ant-design/icons/MenuFoldOutlined";
import MenuUnfoldOutlined from "@ant-design/icons/MenuUnfoldOutlined";
import MinusCircleOutlined from "@ant-design/icons/MinusCircleOutlined";
import { isEqual } from "es-toolkit";
import { isPhone } from "@/data/screen";
import { classes } from "@/kit/controls/classes";
import { isMandatory, type SectionKey, sectionNames } from "./sections";

interface Props {
  sections: SectionKey[];
  /** Without it there is no navigation. */
  scoreOf?(key: SectionKey): number | undefined;
  panelOf(key: SectionKey): ReactNode;
}

interface State {
  active: SectionKey;
  nav_full_width: boolean;
}

const pictures = [
  <MinusCircleOutlined key="0" aria-label="Not started" />,
  <ClockCircleOutlined key="1" aria-label="Partly filled" className="is-partial" />,
  <CheckCircleFilled key="2" aria-label="Complete" className="is-complete" />,
];

const ROOM_FOR_NAVIGATION = 1366;

/** The sections below each other, and a navigation that follows the one in sight. */
export class SectionLayout extends Component<Props, State> {
  override state: State = { active: "basic", nav_full_width: window.innerWidth > ROOM_FOR_NAVIGATION };
  private readonly panels = createRef<HTMLDivElement>();
  /** While the page scrolls to a pressed section, others cross the line; the last ones never reach it. */
  private scrollsUntil = 0;
  /** Who scrolls on by hand sees at once where they are. */
  private readonly endScroll = () => (this.scrollsUntil = 0);

  /** A section is in sight while it crosses a line in the upper part of the screen. */
  private readonly watcher = new IntersectionObserver(
    (entries) => {
      const seen = entries.find(({ isIntersecting }) => isIntersecting);
      if (seen && Date.now() > this.scrollsUntil)
        this.setState({ active: seen.target.getAttribute("data-section") as SectionKey });
    },
    { rootMargin: "-25% 0px -74% 0px" },
  );

  override componentDidMount() {
    this.watch();
  }

  override componentDidUpdate(before: Props) {
    if (!isEqual(before.sections, this.props.sections)) this.watch();
  }

  override componentWillUnmount() {
    this.watcher.disconnect();
  }

  private watch() {
    this.watcher.disconnect();
    for (const panel of this.panels.current?.children ?? []) this.watcher.observe(panel);
  }

  private handleNavItemClick(active: SectionKey) {
    this.setState({ active });
    this.scrollsUntil = Date.now() + 1000;
    this.panels.current?.querySelector(`[data-section="${active}"]`)?.scrollIntoView({ behavior: "smooth" });
  }

  private navigation(scoreOf: NonNullable<Props["scoreOf"]>) {
    const { active, nav_full_width } = this.state;
    return (
      <nav className="thing-editor-nav klvr-card" aria-label="Configurations">
        <button
          type="button"
          className="thing-editor-nav-head"
          aria-label="Configurations"
          aria-expanded={nav_full_width}
          onClick={() => this.setState({ nav_full_width: !nav_full_width })}
        >
          {nav_full_width && "Configurations"}
          {nav_full_width ? <MenuFoldOutlined aria-hidden /> : <MenuUnfoldOutlined aria-hidden />}
        </button>
        {this.props.sections.map((key, index) => (
          <button
            key={key}
            type="button"
            title={sectionNames[key]}
            aria-current={key === active}
            onClick={() => this.handleNavItemClick(key)}
          >
            {nav_full_width ? `${sectionNames[key]}${isMandatory(key) ? " *" : ""}` : index + 1}
            {nav_full_width && pictures[scoreOf(key) ?? -1]}
          </button>
        ))}
      </nav>
    );
  }

  override render() {
    const { sections, scoreOf, panelOf } = this.props;
    return (
      <div
        className={classes("thing-editor-body", this.state.nav_full_width && "with-names")}
        onWheelCapture={this.endScroll}
        onTouchMoveCapture={this.endScroll}
      >
        {scoreOf && !isPhone() && this.navigation(scoreOf)}
        <div className="thing-editor-panels" ref={this.panels}>
          {sections.map((key) => (
            <section key={key} className="klvr-card" data-section={key} aria-label={sectionNames[key]}>
              <h2>{sectionNames[key]}</h2>
              {panelOf(key)}
            </section>
          ))}
        </div>
      </div>
    );
  }
}
