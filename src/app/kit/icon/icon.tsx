/*
 * Looks up a glyph by name in the map of the context's default font family and draws it as text in
 * that font. Without a match it draws just the children, or nothing at all. The drawn glyph is
 * hidden from screen readers, so whatever holds it must supply a name.
 */
import type { ReactNode } from 'react';
import { componentFactory, flattenStyle, PlainText, type Style, type StyleValue, View } from '@/framework';
import { iconStyles } from './icon-styles';

export interface IconProps {
  /** A glyph's name; of several, parted by "|", the first that the font has. */
  icon?: string | null;
  /**
   * Font size; 0 counts as not given, and a fontSize in style overrides it.
   */
  size?: number;
  style?: StyleValue;
  className?: string;
  containerStyle?: StyleValue;
  children?: ReactNode;
}

/**
 * Font family, then glyph name, to the text that draws the glyph.
 */
type Glyphs = Readonly<Record<string, Readonly<Record<string, string>>>>;
type Adjusters = Readonly<
  Record<string, Readonly<Record<string, (info: { style: Style }) => Style | undefined>>>
>;

/** A glyph of the icon font. */
export const Icon = componentFactory(
  'Icon',
  ({ Parent }) =>
    class Icon extends Parent<IconProps> {
      static override styleSheet = iconStyles;

      override render(children?: ReactNode) {
        const { icon, size, style, containerStyle, className, testID } = this.props;
        const family = this.context.iconDefaultFontFamily as string;
        const glyphs = (this.context.iconGlyphMap as Glyphs | undefined)?.[family] ?? {};
        // With "star|heart" and a font that has only "heart", this finds "heart". The own-property
        // check keeps names such as "constructor" from matching.
        const name = (icon ?? '').split('|').find((name) => Object.hasOwn(glyphs, name));
        if (!name)
          return children ? <View style={this.style('container', containerStyle)}>{children}</View> : null;
        // Flattened into one record because the line height below is read from its final font
        // size. A glyph's adjuster may change that line height, but the font family comes last and
        // stays.
        const look = flattenStyle([this.style('icon'), size ? { fontSize: size } : null, style]);
        const adjust = (this.context.iconGlyphStyleMap as Adjusters | undefined)?.[family]?.[name];
        return (
          <View
            className={className ?? this.getRootClassName()}
            style={this.style('container', containerStyle)}
            testID={testID}
            aria-hidden
          >
            <PlainText
              style={[look, { lineHeight: look.fontSize }, adjust?.({ style: look }), { fontFamily: family }]}
            >
              {glyphs[name]}
            </PlainText>
            {children}
          </View>
        );
      }
    },
);
