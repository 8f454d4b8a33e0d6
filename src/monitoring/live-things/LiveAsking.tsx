import { Component, createRef, type ReactNode } from "react";
import { noop } from "es-toolkit";
import type { LiveBucket } from "@/data/live";
import { type Answer, Asking, type Question } from "@/kit/feedback/Asking";
import type { LiveList } from "./options";

interface Props<Data> extends Question<Data> {
  live: Pick<LiveList, "listen">;
  /** What messages make of the answer; where they change nothing it gives back the same object. */
  follow?(data: Data, bucket: LiveBucket): Data;
  children(answer: Answer<Data>): ReactNode;
}

/** For what a live page asks besides its things: it is also asked for after a lost connection. */
export class LiveAsking<Data> extends Component<Props<Data>> {
  private readonly asking = createRef<Asking<Data>>();
  private stopListening = noop;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({
      onData: (bucket) => {
        const { follow } = this.props;
        if (follow) this.asking.current?.change((data) => follow(data, bucket));
      },
      onCatchUp: () => (this.props.waits ? undefined : this.asking.current?.renew()),
    });
  }

  override componentWillUnmount() {
    this.stopListening();
  }

  override render() {
    const { live: _, follow: __, ...question } = this.props;
    return <Asking ref={this.asking} {...question} />;
  }
}
