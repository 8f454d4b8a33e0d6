import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";

export const BackButton = ({ onClick }: { onClick(): void }) => (
  <button
    type="button"
    id="str_bkd_back"
    className="klvr-icon-button"
    aria-label="Back"
    onClick={() => onClick()}
  >
    <ArrowLeftOutlined aria-hidden />
  </button>
);
