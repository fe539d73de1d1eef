/**
 * Holds texts and HTML for the demos, from plain filler to markup with placeholders between double
 * exclamation marks. The strings keep those placeholders as they are; nothing here fills them in.
 */
export const FILLER = [
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit.',
  'Sed do eiusmod tempor incididunt ut labore et dolore magna aliqua.',
  'Ut enim ad minim veniam, quis nostrud exercitation ullamco laboris.',
  'Duis aute irure dolor in reprehenderit in voluptate velit esse.',
  'Excepteur sint occaecat cupidatat non proident.',
];

/**
 * Must stay above CONSENT, whose template reads it as the module loads.
 */
const AGREEMENT =
  'https://rareze.example.test/consent?patient_id=!!CURRENT_PATIENT_ID_ENCODED!!' +
  '&patient_name=!!CURRENT_PATIENT_FULL_NAME_ENCODED!!&visit_type_name=!!CURRENT_VISIT_TYPE_NAME_ENCODED!!';

export const CONSENT = `<p><b>By checking this box</b> I confirm that what I have entered is true, I authorize
Quillmere and Rareze to charge my card on file where that applies, and I agree to Rareze's
<a href="${AGREEMENT}">Informed Consent, and Treatment and Payment Agreement</a>.</p>`;

export const HELP = `<div class="modal-title">Help</div>
<p><a href="!!TICKET_URL!!" target="_system"><span class="icon icon-fal-fa-paper-plane"></span> Submit Ticket</a></p>
<a href="!!KNOWLEDGEBASE_URL!!" target="_system"><button><span class="button-text">View Knowledgebase</span></button></a>`;

/**
 * Each paragraph after the first has a different odd placeholder: an unknown name, a missing end,
 * a blank, punctuation with nested braces, and a script element.
 */
export const MALFORMED = `<p>None of this may break the component.</p>
<p>Unknown: !!NOT_EXIST!!</p>
<p>Not closed: !!OPEN</p>
<p>Blank: !! !!</p>
<p>Punctuation: !!?.,;{a{b}}!!</p>
<p>Script: !!<script>alert('A script has run')</script>!!</p>`;
