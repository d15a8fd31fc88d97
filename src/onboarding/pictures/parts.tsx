import type { ReactNode } from 'react';
import { View } from 'react-native';
import Svg, { Circle, G, Path, Rect } from 'react-native-svg';
import { useTheme } from '@/design/theme/use-theme';

export interface PictureProps {
  width: number;
  height: number;
}

/** The colours of all pictures, from the theme. */
export function usePictureColors() {
  const { colors, dark } = useTheme();
  return {
    /** The shape behind a scene. */
    back: colors.primaryContainer,
    soft: colors.inversePrimary,
    strong: colors.primary,
    onStrong: colors.onPrimary,
    /** Walls, cards and sheets. */
    paper: dark ? colors.surfaceContainerHighest : colors.surface,
    edge: colors.outline,
    /** Lines in place of text. */
    line: colors.textDisabled,
    gold: colors.commission,
    warm: colors.expense,
    good: colors.success,
    onGood: colors.onSuccess,
  };
}

interface FrameProps extends PictureProps {
  /** The width and height of the drawing's own coordinates. */
  frame: readonly [width: number, height: number];
  children: ReactNode;
}

/** Scales a drawing to the given size. Screen readers skip it. */
export function Picture({ width, height, frame, children }: FrameProps) {
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      style={{ width, height, maxWidth: '100%' }}
    >
      <Svg width="100%" height="100%" viewBox={`0 0 ${frame[0]} ${frame[1]}`}>
        {children}
      </Svg>
    </View>
  );
}

interface PlaceProps {
  x: number;
  y: number;
  scale?: number;
}

interface BoxProps {
  x: number;
  y: number;
  width: number;
  height: number;
}

const place = ({ x, y, scale = 1 }: PlaceProps) => `translate(${x} ${y}) scale(${scale})`;

/** The ground of a scene with a round arch behind it. `x` and `y` are the middle of the ground. */
export function Ground({ x, y, width, height }: BoxProps) {
  const { back, strong } = usePictureColors();
  const left = x - width / 2;
  const radius = width / 2;
  return (
    <>
      <Path
        d={`M${left} ${y}v${radius - height}a${radius} ${radius} 0 0 1 ${width} 0v${height - radius}z`}
        fill={back}
      />
      <Stroke d={`M${left - 12} ${y}h${width + 24}`} color={strong} />
    </>
  );
}

/** An awning. Each stripe is 20 wide and 34 high. */
export function Awning({ stripes = 5, ...props }: PlaceProps & { stripes?: 5 | 7 }) {
  const { strong, soft } = usePictureColors();
  const lefts = Array.from({ length: stripes }, (_, index) => index * 20);
  return (
    <G transform={place(props)}>
      {lefts.map((left) => (
        <Path key={left} d={`M${left} 0h20v24a10 10 0 0 1-20 0z`} fill={left % 40 ? soft : strong} />
      ))}
      <Rect x={-3} y={-3} width={stripes * 20 + 6} height={8} rx={4} fill={strong} />
    </G>
  );
}

/** A shop front, 100 wide and 88 high. */
export function Shop(props: PlaceProps) {
  const { paper, strong, soft, gold } = usePictureColors();
  return (
    <G transform={place(props)}>
      <Path d="M7 16h86v72H7z" fill={paper} />
      <Rect x={16} y={44} width={36} height={26} rx={4} fill={soft} />
      <Path d="M62 88V48a4 4 0 0 1 4-4h14a4 4 0 0 1 4 4v40z" fill={strong} />
      <Circle cx={68} cy={67} r={2} fill={gold} />
      <Awning x={0} y={0} />
    </G>
  );
}

/** A map pin, 40 wide and 54 high. `x` and `y` are its tip. */
export function Pin(props: PlaceProps) {
  const { warm, paper } = usePictureColors();
  return (
    <G transform={place(props)}>
      <Path d="M0 0C-3-6-20-18-20-34a20 20 0 0 1 40 0C20-18 3-6 0 0z" fill={warm} />
      <Circle cy={-34} r={8} fill={paper} />
    </G>
  );
}

/** A coin with a diameter of 24. `x` and `y` are its middle. */
export function Coin(props: PlaceProps) {
  const { gold } = usePictureColors();
  return (
    <G transform={place(props)}>
      <Circle r={12} fill={gold} />
      <Circle r={7} fill="none" stroke="#FFF" strokeOpacity={0.7} strokeWidth={2.5} />
    </G>
  );
}

/** A round badge with a diameter of 24. `x` and `y` are its middle. */
export function Badge({ sign = 'check', ...props }: PlaceProps & { sign?: 'check' | 'plus' }) {
  const { good, onGood, strong, onStrong } = usePictureColors();
  const isCheck = sign === 'check';
  return (
    <G transform={place(props)}>
      <Circle r={12} fill={isCheck ? good : strong} />
      <Stroke d={isCheck ? 'M-5 .5l3.5 3.5L5-4' : 'M-5 0H5M0-5V5'} color={isCheck ? onGood : onStrong} width={3} />
    </G>
  );
}

export function Card({ radius = 10, ...box }: BoxProps & { radius?: number }) {
  const { paper, edge } = usePictureColors();
  return <Rect {...box} rx={radius} fill={paper} stroke={edge} strokeWidth={1.5} />;
}

/** A line with round ends. By default it has the colour of text. */
export function Stroke({ d, color, width = 4 }: { d: string; color?: string; width?: number }) {
  const { line } = usePictureColors();
  return (
    <Path d={d} fill="none" stroke={color ?? line} strokeWidth={width} strokeLinecap="round" strokeLinejoin="round" />
  );
}

const HAIR = '#2A1C17';
const PEOPLE = {
  ama: { skin: '#8A573A', wrap: true },
  kofi: { skin: '#70462F', wrap: false },
};

interface PersonProps extends PlaceProps {
  who?: keyof typeof PEOPLE;
  /** Draws the person in a circle with a diameter of 80. */
  round?: boolean;
}

/** Head and shoulders, 80 wide and high. `x` and `y` are the middle. */
export function Person({ who = 'ama', round, ...props }: PersonProps) {
  const { strong, soft, warm, gold } = usePictureColors();
  const { skin, wrap } = PEOPLE[who];
  return (
    <G transform={place(props)}>
      {round ? <Circle r={40} fill={soft} /> : null}
      <Path
        d={
          round
            ? 'M-31 25.3C-28 14-20 10-10 10h20c10 0 18 4 21 15.3a40 40 0 0 1-62 0z'
            : 'M-38 40V32a22 22 0 0 1 22-22h32a22 22 0 0 1 22 22v8z'
        }
        fill={wrap ? warm : strong}
      />
      <Path d="M-7-2H7V10a7 7 0 0 1-14 0z" fill={skin} />
      <Path d="M-7 2H7C5 8-5 8-7 2z" fill="#000" fillOpacity={0.2} />
      <Path d="M-14-24h28v15a14 14 0 0 1-28 0z" fill={skin} />
      <Circle cx={-14} cy={-10} r={3} fill={skin} />
      <Circle cx={14} cy={-10} r={3} fill={skin} />
      {wrap ? (
        <>
          <Path d="M-15-15C-22-28-14-38 1-38S22-28 15-15C9-21-9-21-15-15z" fill={gold} />
          <Stroke d="M-12-22C-4-30 6-32 14-29" color={warm} width={2} />
          <Circle cx={-15} cy={-4} r={2.5} fill={gold} />
          <Circle cx={15} cy={-4} r={2.5} fill={gold} />
        </>
      ) : (
        <Path d="M-15-12v-5a15 15 0 0 1 30 0v5l-3-7q-12-4-24 0z" fill={HAIR} />
      )}
      <Circle cx={-5} cy={-11} r={1.7} fill={HAIR} />
      <Circle cx={5} cy={-11} r={1.7} fill={HAIR} />
      <Stroke d="M-4-4q4 4 8 0" color="#FFF" width={2} />
    </G>
  );
}
