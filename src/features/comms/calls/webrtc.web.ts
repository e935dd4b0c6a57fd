/** The browser asks for the permission itself. */
export const openMicrophone = () => navigator.mediaDevices.getUserMedia({ audio: true, video: false });

/** A browser plays the other side's sound only through an element. It falls silent when the connection closes. */
export function createConnection(iceServers: RTCIceServer[]) {
  const connection = new RTCPeerConnection({ iceServers });
  const speaker = new Audio();
  connection.ontrack = ({ track }) => {
    speaker.srcObject = new MediaStream([track]);
    speaker.play().catch((failure: unknown) => console.warn('[call]', failure));
  };
  return connection;
}
