import { getCustomerGroupDetails } from "@/data/endpoints/customers";
import { replyOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { Asked } from "@/kit/feedback/Asked";
import { DrawerFrame } from "../details/DrawerFrame";
import type { Viewer } from "../viewer";
import type { RowActions } from "./cells";
import { CustomerList } from "./CustomerList";
import type { CustomerGroupRow } from "./rows";

interface Props {
  group: CustomerGroupRow;
  viewer: Viewer;
  actions: RowActions;
  isLoading: boolean;
  onClose(): void;
}

export const GroupView = ({ group, viewer, actions, isLoading, onClose }: Props) => (
  <DrawerFrame
    name={group.name}
    id={group.group_id}
    onClose={onClose}
    after={
      viewer.may.edit && (
        <AntButton danger className="customer-title-end" onClick={() => actions.change("deleteGroup", group)}>
          Delete Group
        </AntButton>
      )
    }
  >
    <Asked question={group.group_id} ask={() => replyOf(getCustomerGroupDetails(group.group_id))}>
      {() => <CustomerList rows={group.members} viewer={viewer} actions={actions} isLoading={isLoading} />}
    </Asked>
  </DrawerFrame>
);
