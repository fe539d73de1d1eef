/*
 * Exchanges card details for a token at Stripe. The one route picks the key by mode and lists the
 * card as form fields, the client's default headers make the body go out form-encoded, and a
 * refusal comes back as an error in the processor's own words.
 */
import { get } from '@/utils';
import { APIEngine, withRoutes } from './engine';
import type { APIError } from './errors';
import { path, secureLocation } from './paths';
import { type APIRoute, answers, type HeaderValues, routesOf } from './route';

/** The client of the card payment processor. */
class PaymentEngine extends APIEngine {
  override readonly serviceName = 'Stripe API';

  /**
   * The content type decides how the body is written. It must stay exactly this text: with a
   * charset added, the sender would no longer recognise it and would write the data as JSON.
   */
  override getDefaultHeaders(): HeaderValues {
    return {
      ...super.getDefaultHeaders(),
      Accept: 'application/json',
      'Content-Type': 'application/x-www-form-urlencoded',
    };
  }

  protected override getLocation(): string {
    return secureLocation(this.getConfigValue('services.stripe.host', ''), ' (Stripe API)');
  }

  /** The processor's own text tells the person what is wrong with the card. */
  protected override error(failure: unknown, call: APIRoute): APIError {
    // A declined card answers with `error.message` in its body, and that text becomes the error's
    // message. Failures without it, such as a lost connection, get the general handling.
    const message = get<string>(failure, 'body.error.message');
    return message ? this.createError(call, failure, message) : super.error(failure, call);
  }
}

const paymentRoute = routesOf<PaymentEngine>();

/** As the card form collects it. */
export interface CardDetails {
  name: string;
  number: string;
  /** Two digits. */
  expiryMonth: string;
  /** Four digits. */
  expiryYear: string;
  cvc: string;
}

/** What the processor gives in exchange for a card. */
export interface CardToken {
  id: string;
  [member: string]: unknown;
}

interface ValidationProps {
  card: CardDetails;
  /** "live" charges real cards. */
  processor_mode: string;
}

const validateCardDetail = paymentRoute({
  require: ['card.name', 'card.number', 'card.expiryMonth', 'card.expiryYear', 'card.cvc', 'processor_mode'],
  request({ card, processor_mode }: ValidationProps, { engine }) {
    // Only the exact text "live" picks the live key; any other mode uses the alternative one. The
    // key goes into this request's headers because it can differ from call to call.
    const key = processor_mode === 'live' ? 'services.stripe.apiKey' : 'services.stripe.altApiKey';
    return {
      method: 'POST',
      url: path`/tokens`,
      headers: { Authorization: `Bearer ${engine.getConfigValue(key, '')}` },
      data: {
        'card[name]': card.name,
        'card[number]': card.number,
        'card[exp_month]': card.expiryMonth,
        'card[exp_year]': card.expiryYear,
        'card[cvc]': card.cvc,
      },
    };
  },
  mutator: answers<CardToken>(),
});

export const PaymentProcessorAPIEngine = withRoutes(PaymentEngine, { validateCardDetail });
export type PaymentProcessorAPIEngine = InstanceType<typeof PaymentProcessorAPIEngine>;
