import { Component, createRef, useEffect, useState } from "react";
import { CameraStream } from "./stream";

interface Props {
  id: string;
  /** Address of the camera's stream. */
  streamLink: string;
  /** Address of a picture that is seen until the stream comes. */
  thumbnail?: string;
}

interface State {
  hasPicture: boolean;
}

/** Milliseconds that a slow mobile network may take to the first picture. */
const PATIENCE = 20_000;

/** The stream goes on trying for as long as it is awaited. */
function Awaited() {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return (
    <output>{isLate ? "No picture from the camera yet. Trying again…" : "Connecting to the camera…"}</output>
  );
}

/** What a camera sees right now. */
export class IpCameraStreamPlayer extends Component<Props, State> {
  override state: State = { hasPicture: false };
  private readonly video = createRef<HTMLVideoElement>();
  private stream?: CameraStream;

  override componentDidMount() {
    this.restart();
  }

  override componentDidUpdate({ streamLink }: Props) {
    if (streamLink !== this.props.streamLink) this.restart();
  }

  override componentWillUnmount() {
    this.stream?.close();
  }

  private restart() {
    this.stream?.close();
    this.stream = new CameraStream(this.video.current!, this.props.streamLink);
  }

  private readonly handlePicture = () => this.setState({ hasPicture: true });
  private readonly handleEmptied = () => this.setState({ hasPicture: false });

  override render() {
    const { id, streamLink, thumbnail } = this.props;
    return (
      <div className="camera-picture">
        <video
          id={id}
          ref={this.video}
          poster={thumbnail}
          controls
          autoPlay
          // Browsers begin by themselves only with what makes no noise.
          muted
          playsInline
          disableRemotePlayback
          // A phone that saves its battery plays nothing by itself: there the first picture waits for a press.
          onLoadedData={this.handlePicture}
          onEmptied={this.handleEmptied}
        />
        {!this.state.hasPicture && <Awaited key={streamLink} />}
      </div>
    );
  }
}
