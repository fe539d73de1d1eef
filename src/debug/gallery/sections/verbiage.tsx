/*
 * Shows practice texts in VerbiageView under different themes and heights. Two HTML strings feed
 * the samples with markup, and the last sample passes its string as text instead, so that its tags
 * are to be shown and not applied.
 */
import { ContainerView, VerbiageView } from '@/app/kit';
import type { GallerySection } from '../gallery';

const WIDE = { alignSelf: 'stretch', flexGrow: 1 } as const;

/**
 * Mixes ordinary markup with a script, an onclick and markers, which stand both in a style
 * attribute and in running text. A script that ran would replace the whole body with its sentence,
 * so it couldn't be missed.
 */
const TERMS = `<h3>Terms of use</h3>
<p>Please read <a href="https://example.com/terms">our terms</a>, <strong>all of them</strong>, or call
<a href="tel:+15550100">+1 555 0100</a>.</p>
<ul><li>Your data stays with your practice.</li><li><em>You</em> decide who sees it.</li></ul>
<script>document.body.innerHTML = 'A script has run'</script>
<p onclick="alert(1)" style="color:{MAIN_COLOR};padding-left:{ADD:DEFAULT_PADDING:-5}">Hello !!CURRENT_PATIENT_FULL_NAME!!,
the colour of your practice is {MAIN_COLOR}.</p>`;

const HELP = `<div class="modal-title">Help</div>
<div class="modal-desc">We are here for you.</div>
<p><span class="icon icon-fal-fa-paper-plane"></span> <a href="!!TICKET_URL!!">Submit a ticket</a></p>
<div class="center"><a class="button" href="!!KNOWLEDGEBASE_URL!!"><span class="button-text">Read more</span></a></div>`;

/**
 * The scrolling sample repeats the terms three times to overflow its 120 of height, and sets
 * scrollEnabled in place of autoHeight.
 */
export const verbiage: GallerySection = {
  title: 'Practice texts',
  examples: {
    'As high as its content': () => (
      <ContainerView style={WIDE}>
        <VerbiageView verbiage={TERMS} autoHeight testID="terms" />
      </ContainerView>
    ),
    'For sign-in': () => (
      <ContainerView style={WIDE}>
        <VerbiageView theme="auth" verbiage={TERMS} autoHeight />
      </ContainerView>
    ),
    'A help text': () => (
      <ContainerView style={WIDE}>
        <VerbiageView theme="help" verbiage={HELP} autoHeight />
      </ContainerView>
    ),
    'Scrolling in a box': () => (
      <ContainerView style={{ ...WIDE, height: 120 }}>
        <VerbiageView verbiage={TERMS.repeat(3)} scrollEnabled style={{ flexGrow: 1 }} />
      </ContainerView>
    ),
    'Plain text': () => <VerbiageView text="Texts without markup show as they are: <b>1 < 2</b>" />,
  },
};
