import * as paths from "@/data/paths/cameras";
import { ThingCategoryId } from "@/data/records";
import { headOf } from "../cameras/heads";
import { serve } from "../serve";
import { seenBy } from "./visible";

serve(paths.cameraCommand, ({ user, query }) => {
  const camera = seenBy(user, query.get("cam"));
  const isCamera = camera?.category === ThingCategoryId.ipCamera;
  const isDone = isCamera && headOf(camera.id).follow(query.get("cmd") ?? "", Date.now() / 1000);
  return { status: isDone ? "success" : "failure" };
});
