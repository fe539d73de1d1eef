import moment from 'moment';

export const es_months = [
  'Enero',
  'Febrero',
  'Marzo',
  'Abril',
  'Mayo',
  'Junio',
  'Julio',
  'Agosto',
  'Septiembre',
  'Octubre',
  'Noviembre',
  'Diciembre',
];

export const es_weekdays = ['Domingo', 'Lunes', 'Martes', 'Miércoles', 'Jueves', 'Viernes', 'Sábado'];

const shortMonths = ['Ene', 'Feb', 'Mar', 'Abr', 'May', 'Jun', 'Jul', 'Ago', 'Sep', 'Oct', 'Nov', 'Dic'];
const lower = (names: string[]) => names.map((name) => name.toLowerCase());

// Defined whole: moment looks for a locale file of its own, which a bundle lacks and plain Node has.
moment.defineLocale('es', {
  // A month's name is capitalised where it stands alone, and small within a date: "5 de enero".
  months: { standalone: es_months, format: lower(es_months) },
  monthsShort: { standalone: shortMonths, format: lower(shortMonths) },
  weekdays: es_weekdays,
  weekdaysShort: ['Dom', 'Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb'],
  weekdaysMin: ['Do', 'Lu', 'Ma', 'Mi', 'Ju', 'Vi', 'Sá'],
  longDateFormat: {
    LTS: 'h:mm:ss A',
    LT: 'h:mm A',
    L: 'DD/MM/YYYY',
    LL: 'D [de] MMMM [de] YYYY',
    LLL: 'D [de] MMMM [de] YYYY h:mm A',
    LLLL: 'dddd, D [de] MMMM [de] YYYY h:mm A',
    ll: 'D MMM YYYY',
    lll: 'D MMM YYYY h:mm A',
    llll: 'ddd, D MMM YYYY h:mm A',
  },
  calendar: {
    sameDay: '[hoy a las] LT',
    nextDay: '[mañana a las] LT',
    nextWeek: 'dddd [a las] LT',
    lastDay: '[ayer a las] LT',
    lastWeek: 'dddd [pasado a las] LT',
    sameElse: 'L',
  },
  relativeTime: {
    future: 'en %s',
    past: 'hace %s',
    s: 'unos segundos',
    ss: '%d segundos',
    m: 'un minuto',
    mm: '%d minutos',
    h: 'una hora',
    hh: '%d horas',
    d: 'un día',
    dd: '%d días',
    w: 'una semana',
    ww: '%d semanas',
    M: 'un mes',
    MM: '%d meses',
    y: 'un año',
    yy: '%d años',
  },
  // A day of the month is a plain number: "Diciembre 30".
  dayOfMonthOrdinalParse: /\d{1,2}/,
  ordinal: String,
  week: { dow: 0, doy: 6 },
});
// Defining a locale also selects it.
moment.locale('en');
