import CarOutlined from "@ant-design/icons/CarOutlined";
import { AntCarousel } from "@/kit/controls/AntCarousel";

const prefersStillness = () => globalThis.matchMedia?.("(prefers-reduced-motion: reduce)").matches;

export function StoreImageCarousel({ imagesArray }: { imagesArray: readonly string[] }) {
  const slides = imagesArray.map((address, index) => (
    <img key={address} src={address} alt={`Slide ${index}`} />
  ));
  return (
    <div className="store-pictures">
      {slides.length > 1 ? (
        <AntCarousel autoplay={!prefersStillness()} autoplaySpeed={5000}>
          {slides}
        </AntCarousel>
      ) : (
        (slides[0] ?? <CarOutlined aria-hidden />)
      )}
    </div>
  );
}
