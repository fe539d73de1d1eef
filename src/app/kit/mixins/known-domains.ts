/** Where people have their mail. What is typed for a new account is compared with these. */
export const knownDomainsList: readonly string[] = `
  gmail.com googlemail.com yahoo.com ymail.com rocketmail.com hotmail.com outlook.com live.com msn.com icloud.com
  me.com mac.com aol.com aim.com protonmail.com proton.me pm.me gmx.com gmx.net gmx.us mail.com email.com inbox.com
  fastmail.com fastmail.fm hushmail.com zoho.com zohomail.com yandex.com mail.ru qq.com 163.com 126.com naver.com
  hey.com tutanota.com lycos.com excite.com usa.net juno.com netzero.net netzero.com myspace.com
  comcast.net xfinity.com verizon.net att.net sbcglobal.net bellsouth.net ameritech.net pacbell.net swbell.net
  cox.net charter.net spectrum.net roadrunner.com twc.com earthlink.net mindspring.com frontier.com frontiernet.net
  centurylink.net centurytel.net windstream.net optonline.net optimum.net suddenlink.net mediacombb.net cableone.net
  embarqmail.com q.com rcn.com wowway.com hughes.net tds.net prodigy.net
  redcross.org rotary.org va.gov nih.gov harvard.edu stanford.edu mit.edu umich.edu
  rareze.com
  yahoo.com.mx yahoo.co.uk hotmail.co.uk prodigy.net.mx live.com.mx outlook.com.mx tampabay.rr.com nc.rr.com
`
  .trim()
  .split(/\s+/);
