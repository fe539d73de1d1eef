import { getMediaAsset, Image } from '@/framework';
import { prettify } from '@/utils';
import { formatCardType, identifyCardType } from './card-brand';

interface CCSymbolProps {
  cardNumber?: unknown;
  /** Of a saved card; it decides when it is given. */
  ccType?: string | null;
}

export const SYMBOL_SIZE = { width: 48, height: 30 };

/** The picture of a card's brand, when there is one. */
export function CCSymbol({ cardNumber, ccType }: CCSymbolProps) {
  const brand = ccType ? formatCardType(ccType) : identifyCardType(cardNumber);
  const picture = brand && getMediaAsset(`images/${brand}`);
  if (!picture) return null;
  return (
    <Image
      source={picture}
      style={SYMBOL_SIZE}
      resizeMode="contain"
      accessibilityLabel={prettify(brand, true)}
    />
  );
}
