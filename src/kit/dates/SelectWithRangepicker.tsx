import { Component, createRef, type ReactNode } from "react";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import { lastDays, type RangePickerSettings, type RangePresets, type TimeRange } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import { searchByTitle } from "@/kit/controls/options";
import { Select } from "@/kit/controls/Select";
import { InstantRangePicker, type InstantRangePickerProps } from "./InstantRangePicker";
import { pickerSettings } from "./picker-settings";
import { CUSTOM, firstChoice, type RangeChoice } from "./range-choice";
import "./SelectWithRangepicker.css";

/** Both ends are absent when the choice was cleared. */
export type ChosenRange = TimeRange | [from: undefined, upto: undefined];

export interface SelectWithRangepickerProps {
  /** The range to start with, in Unix seconds. */
  fromTime?: number | null;
  uptoTime?: number | null;
  ranges?: RangePresets;
  config?: Partial<RangePickerSettings>;
  defaultSelectedValue?: string;
  noDefaultValue?: boolean;
  /** `name` is the preset's. */
  onRangeChange?(range: ChosenRange, isCustom: boolean, name?: string): void;
  /** An icon before each preset's name. */
  prefix?: boolean;
  prefixIcon?: ReactNode;
  filterIcon?: ReactNode;
  filterClassName?: string;
  suffixIcon?: ReactNode;
  /** "dotted" or "rounded". */
  style_type?: string;
  allowClear?: boolean;
  showSearch?: boolean;
  is_all_disabled?: boolean;
  picker?: InstantRangePickerProps["picker"];
  dropdownClassName?: string;
  /** The page opens the calendar by `open`, and closes it with the calendar's "Ok" or when it is left. */
  footer_flag?: boolean;
  open?: boolean;
  onOkButtonClick?: () => void;
  onOpenChange?: (open: boolean) => void;
}

interface State extends RangeChoice {
  /** The preset that the calendar leads back to, when it is cleared or nothing is picked in it. */
  preset?: string;
  /** Its days as the calendar opens with them. They stay: other ones would undo a choice half made. */
  proposed?: TimeRange;
  open: boolean;
  /** The control that replaces the other one takes over its focus. */
  used: boolean;
}

/** A select of named ranges; its "Custom" turns it into a calendar. */
export class SelectWithRangepicker extends Component<SelectWithRangepickerProps, State> {
  /** After a press on the second end the calendar wants to close at once, but stays for its "Ok". */
  private isPicking = false;
  private isPointing = false;
  private readonly container = createRef<HTMLDivElement>();
  override state: State = { ...firstChoice(this.props), open: false, used: false };

  private readonly presets = (): Record<string, TimeRange | undefined> => this.props.ranges?.() ?? {};

  private showPreset(name: string | undefined) {
    this.setState({ choice: name, preset: undefined, used: true });
    const range = name === undefined ? undefined : this.presets()[name];
    this.props.onRangeChange?.(range ?? [undefined, undefined], false, range && name);
  }

  private readonly onChoice = (choice: string | undefined) => {
    if (choice !== CUSTOM) {
      this.showPreset(choice);
      return;
    }
    this.setState(({ choice: preset }) => ({
      choice: CUSTOM,
      preset,
      proposed: preset === undefined ? lastDays(7) : this.presets()[preset],
      range: undefined,
      open: true,
      used: true,
    }));
    if (this.props.footer_flag) this.props.onOpenChange?.(true);
  };

  private readonly onPick = (range: TimeRange | undefined) => {
    this.isPicking = true;
    queueMicrotask(() => (this.isPicking = false));
    if (range) {
      this.setState({ range });
      this.props.onRangeChange?.(range, true);
    } else {
      const before = this.state.preset ?? Object.keys(this.presets())[0];
      this.showPreset(this.props.noDefaultValue ? undefined : before);
    }
  };

  private readonly onOpenChange = (open: boolean) => {
    const { footer_flag, onOpenChange } = this.props;
    // To the control kit, who has been in both ends is done.
    const isBetweenEnds = this.isPointing && this.container.current?.contains(document.activeElement);
    if (!open && !this.isPicking && isBetweenEnds) return;
    this.setState({ open });
    if (open === Boolean(footer_flag)) onOpenChange?.(open);
    if (open || (footer_flag && this.isPicking && this.isPointing)) return;
    // By then the page knows what was picked in the same moment.
    setTimeout(this.leave);
  };

  /** Who leaves in another way than by "Ok" has chosen, too: the field shows what was picked. */
  private readonly leave = () => {
    if (!this.container.current) return;
    if (this.props.footer_flag) this.props.onOkButtonClick?.();
    if (this.state.choice !== CUSTOM || this.state.range) return;
    // Days that nobody has picked are not at work, and must not look as if they were.
    const used = this.container.current.contains(document.activeElement);
    this.setState(({ preset }) => ({ choice: preset, preset: undefined, used }));
  };

  private readonly drawOk = () => (
    <AntButton type="primary" className="footer-ok-btn" onClick={this.leave}>
      Ok
    </AntButton>
  );

  private drawSelect() {
    const { prefix, prefixIcon = <CalendarOutlined />, filterIcon, suffixIcon, style_type } = this.props;
    const { allowClear, showSearch, is_all_disabled, filterClassName } = this.props;
    const optionOf = (title: string, value = title) => ({
      value,
      title,
      label: prefix ? (
        <>
          {prefixIcon}&nbsp;{title}
        </>
      ) : (
        title
      ),
    });
    return (
      <Select
        className={classes(filterClassName, style_type === "dotted" && "dotted-style")}
        aria-label="Date range"
        placeholder="Select Range"
        // The icon stands before the chosen name already.
        optionLabelProp="title"
        options={[...Object.keys(this.presets()).map((name) => optionOf(name)), optionOf("Custom", CUSTOM)]}
        value={this.state.choice ?? null}
        prefix={filterIcon ?? prefixIcon}
        suffix={suffixIcon}
        // "Custom" comes last, and has to be seen below ten presets.
        listHeight={440}
        // At the end of a virtual list, the page takes a swipe over.
        virtual={false}
        allowClear={allowClear}
        showSearch={showSearch && searchByTitle}
        disabled={is_all_disabled}
        // Only in place of the control that the user has just left.
        // oxlint-disable-next-line jsx-a11y/no-autofocus
        autoFocus={this.state.used}
        onChange={(choice: string | null | undefined) => this.onChoice(choice ?? undefined)}
        // On a page that has been open since yesterday, "Today" means another day by now.
        onSelect={(choice) => choice === this.state.choice && this.showPreset(choice)}
      />
    );
  }

  private drawCalendar() {
    const { config = {}, footer_flag, open, picker, style_type, dropdownClassName } = this.props;
    const { proposed, range = proposed } = this.state;
    return (
      <InstantRangePicker
        {...pickerSettings(config)}
        className={classes(style_type === "rounded" && "rounded-style")}
        classNames={{ popup: { root: dropdownClassName } }}
        picker={picker}
        // A preset that ends before it begins stands for no range.
        value={range && range[0] <= range[1] ? range : null}
        prefix={this.props.filterIcon ?? <CalendarOutlined />}
        allowClear={{ label: "Back to the named ranges", tabIndex: 0 }}
        disabled={this.props.is_all_disabled}
        // Only in place of the control that the user has just left.
        // oxlint-disable-next-line jsx-a11y/no-autofocus
        autoFocus={this.state.used}
        open={footer_flag ? open : this.state.open}
        renderExtraFooter={footer_flag ? this.drawOk : undefined}
        onOpenChange={this.onOpenChange}
        onChange={this.onPick}
      />
    );
  }

  override render() {
    const isCustom = this.state.choice === CUSTOM;
    return (
      <div
        ref={this.container}
        className={classes("rangepicker-container", !isCustom && "with-names")}
        onPointerDownCapture={() => (this.isPointing = true)}
        onKeyDownCapture={() => (this.isPointing = false)}
      >
        {isCustom ? this.drawCalendar() : this.drawSelect()}
      </div>
    );
  }
}
