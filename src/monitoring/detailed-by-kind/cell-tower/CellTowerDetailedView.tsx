import { useState } from "react";
import type { PageProps } from "@/data/access";
import { cellTowerHeader } from "../../one-thing/kinds";
import { OneThingPage } from "../../one-thing/OneThingPage";
import type { OneThingOptions } from "../../one-thing/options";
import { FollowedMachine } from "../../pieces/generator-view/FollowedMachine";
import { Site } from "./Site";

const options: OneThingOptions = {
  id: "cell_tower_detailed_view",
  view: "detailed-view",
  header: cellTowerHeader,
};

/** One site: a generator whose device also tells of the mains and of the tower's equipment. */
export function CellTowerDetailedView(page: PageProps) {
  const [lastParam, setLastParam] = useState<string>();
  return (
    <OneThingPage page={page} options={options}>
      {(subject) => (
        <FollowedMachine {...subject} needsRuns>
          {(followed) => (
            <Site {...subject} followed={followed} lastParam={lastParam} onParam={setLastParam} />
          )}
        </FollowedMachine>
      )}
    </OneThingPage>
  );
}
