import { useState } from "react";
import LogoutOutlined from "@ant-design/icons/LogoutOutlined";
import type { PageProps } from "@/data/access";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { AntButton } from "@/kit/controls/AntButton";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { notifyUser } from "@/kit/feedback/notify-user";

export function LogOut({ signOut, setStoreLogout }: Pick<PageProps, "signOut" | "setStoreLogout">) {
  const [showLogout, setShowLogout] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const close = () => setShowLogout(false);

  const logoutClicked = async () => {
    setBusy(true);
    const outcome = await signOut!();
    setBusy(false);
    if (outcome.kind === "done") setStoreLogout?.();
    else
      notifyUser("error", outcome.message === UNABLE_TO_LOAD ? "Logout failed!" : outcome.message, "toast");
  };

  return (
    <>
      <AntButton size="large" icon={<LogoutOutlined aria-hidden />} onClick={() => setShowLogout(true)}>
        Log Out
      </AntButton>
      <BottomDrawer visible={showLogout} aria-label="Log Out" height="auto" maskStyle={{}} onClose={close}>
        <div className="store-logout">
          <h2>Are you sure to logout?</h2>
          <div className="store-buttons">
            <AntButton onClick={close}>Cancel</AntButton>
            <AntButton type="primary" aria-label="Yes" loading={isBusy} onClick={logoutClicked}>
              Yes
            </AntButton>
          </div>
        </div>
      </BottomDrawer>
    </>
  );
}
