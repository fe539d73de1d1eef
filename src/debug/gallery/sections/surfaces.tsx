/*
 * Collects samples of the surfaces that lie over a screen or frame it, to be pressed and looked at
 * by hand. Each exported section pairs a title with functions keyed by the caption of their
 * sample. The modal samples take the application from useApplication while they render, and push
 * onto it when a button is pressed. The popup samples keep their state to themselves: an anchor
 * element and an open flag, with the popup mounted just while that flag is set. MenuButton serves
 * twice, as a sample of its own and within a modal.
 */
import { type ReactNode, useState } from 'react';
import {
  AdvancedText,
  BottomModal,
  Button,
  GenericModal,
  NavigationButtons,
  PageHeader,
  PanelBase,
  Popup,
  PopupMenu,
  TextField,
} from '@/app/kit';
import { type AnchorPosition, View } from '@/framework';
import { sleep } from '@/utils';
import type { GallerySection } from '../catalogue';
import { useApplication } from '../use-application';

/**
 * Thirty lines in one string, numbered from 1 to 30 since the index starts at 0.
 */
const LONG_TEXT = Array.from(
  { length: 30 },
  (_, index) => `${index + 1}. Take the tablets with a glass of water, before you eat.`,
).join('\n');

export const modals: GallerySection = {
  title: 'Modals',
  examples: {
    'Alert and question': () => {
      // A hook, so it has to run while the sample renders. The press handlers below use the
      // application it returned; calling it inside onPress would break React's rules.
      const app = useApplication();
      return (
        <>
          <Button
            caption="Alert"
            onPress={() => {
              app.showAlertModal({ title: 'Visit ended', message: 'The doctor has ended this visit.' });
            }}
          />
          <Button
            caption="Question"
            onPress={() => {
              app.showConfirmModal({
                title: 'Cancel visit',
                message: 'Do you want to cancel your visit with Dr. Amelia Hart on Tuesday?',
                defaultAction: 'yes',
              });
            }}
          />
          <Button
            caption="Long answers"
            onPress={() => {
              // Whole phrases replace the usual short answers, which shows how the two buttons
              // cope with long captions.
              app.showConfirmModal({
                title: 'No pudimos verificar la cobertura de su seguro médico',
                message: 'Puede continuar ahora y pagar la consulta, o corregir los datos de su póliza.',
                denyButtonCaption: 'Corregir los datos del seguro',
                confirmButtonCaption: 'Continuar sin verificación',
                defaultAction: 'yes',
              });
            }}
          />
          <Button
            caption="Slow answer"
            onPress={() => {
              // Without a title, unlike the questions above, so this also shows a modal that has
              // just a message.
              app.showConfirmModal({
                message: 'Yes takes a second and is refused at first.',
                onConfirm: async () => {
                  await sleep(1000);
                  // Resolving to false is the refusal that the message announces. The wait before
                  // it leaves time to see the modal while its answer is pending.
                  return false;
                },
              });
            }}
          />
        </>
      );
    },
    'Long content, icon and rows of buttons': () => {
      const app = useApplication();
      return (
        <Button
          theme="white"
          caption="Instructions"
          onPress={() => {
            // Print and Send share group 1 and Close is alone in group 2, which makes the rows
            // that the sample is named for. pushModal takes a finished element, where the show
            // methods take options.
            app.pushModal(
              <GenericModal
                title="How to take your medicine"
                icon="fal-fa-notes-medical"
                buttons={[
                  { caption: 'Print', group: 1 },
                  { caption: 'Send', group: 1 },
                  { caption: 'Close', group: 2, theme: 'default' },
                ]}
              >
                <AdvancedText>{LONG_TEXT}</AdvancedText>
              </GenericModal>,
            );
          }}
        />
      );
    },
    'Sheet at the bottom of a phone': () => {
      const app = useApplication();
      return (
        <Button
          theme="white"
          caption="Filter"
          onPress={() => {
            // Texts are all it gets, with no handlers, so the sample is about the look and place
            // of the sheet and not about its answer.
            app.pushModal(
              <BottomModal
                title="Show visits"
                message="Only those of today?"
                confirmButtonCaption="Only today"
                denyButtonCaption="All of them"
              />,
            );
          }}
        />
      );
    },
    'One over the other': () => {
      const app = useApplication();
      return (
        <Button
          theme="white"
          caption="Add a note"
          onPress={() => {
            // Three things can open over this modal: the question behind Discard, the menu of
            // MenuButton and a toast. The text field is there to show that what was typed outlasts
            // them.
            app.pushModal(
              <GenericModal
                title="Note"
                buttons={[
                  {
                    caption: 'Discard',
                    onPress: () => {
                      app.showConfirmModal({ title: 'Discard note', message: 'Your text will be lost.' });
                      // Goes back at once, while the question is still open: the handler doesn't
                      // wait for an answer, and false keeps the press from counting as done with
                      // the note.
                      return false;
                    },
                  },
                  { caption: 'Save' },
                ]}
              >
                <TextField caption="What you type here stays" multiline />
                <MenuButton />
                <Button
                  type="link"
                  caption="Send it"
                  onPress={() => {
                    app.pushToast({ type: 'error', message: 'You are offline' });
                  }}
                />
              </GenericModal>,
            );
          }}
        />
      );
    },
  },
};

/**
 * The key names an edge of the anchor and the value the edge of the popup that meets it. For
 * "Below", the popup's top is put at the anchor's bottom, with both centred horizontally; "Flush
 * right" has the same vertical pair but lines up the right edges.
 */
const CORNERS: Record<string, AnchorPosition> = {
  Below: { bottom: 'top', centerH: 'centerH' },
  'Flush right': { bottom: 'top', right: 'right' },
  Above: { top: 'bottom', left: 'left' },
  Beside: { right: 'left', centerV: 'centerV' },
};

/**
 * Toggles one popup at a given position. All instances share the popup group "gallery", which is
 * how opening one can close another, and onLeaving brings the open flag back in line when the
 * popup is dismissed from outside the button.
 */
function PopupButton({ caption, position }: { caption: string; position: AnchorPosition }): ReactNode {
  // State and not a plain ref: the setter serves as ref callback, so the element's arrival renders
  // again and the popup gets a real anchor. It is null until the View is mounted.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  return (
    <View ref={setAnchor}>
      <Button theme="white" caption={caption} onPress={() => setOpen(!isOpen)} />
      {isOpen && (
        <Popup
          anchor={anchor}
          anchorPosition={position}
          popupGroup="gallery"
          onLeaving={() => setOpen(false)}
        >
          <View style={{ padding: 12, maxWidth: 220 }}>
            <AdvancedText>A press beside it closes it, and so does another one.</AdvancedText>
          </View>
        </Popup>
      )}
    </View>
  );
}

/**
 * In the sample for the screen's edge, space-between pushes the two buttons to the ends of the
 * row. Popups centred under them may then need more room than there is on one side, which is the
 * case to look at.
 */
export const popups: GallerySection = {
  title: 'Popups and tooltips',
  examples: {
    'At their anchor': () =>
      Object.entries(CORNERS).map(([caption, position]) => (
        <PopupButton key={caption} caption={caption} position={position} />
      )),
    'At the edge of the screen': () => (
      <View style={{ flexDirection: 'row', justifyContent: 'space-between', flexGrow: 1 }}>
        <PopupButton caption="Left" position={{ bottom: 'top', centerH: 'centerH' }} />
        <PopupButton caption="Right" position={{ bottom: 'top', centerH: 'centerH' }} />
      </View>
    ),
    'Tooltips (rest the mouse on them)': () =>
      ['top', 'right', 'bottom', 'left'].map((side) => (
        <Button
          key={side}
          theme="white"
          caption={side}
          tooltip={`Shown on the ${side} of its button`}
          tooltipSide={side}
        />
      )),
  },
};

/**
 * The page description stands in braces because it needs a real line break: in a plain quoted JSX
 * attribute, the backslash and the n would show as characters. The two button groups differ in
 * direction, the first being vertical.
 */
export const pages: GallerySection = {
  title: 'Pages and panels',
  examples: {
    'Page header': () => (
      <PageHeader
        pageIcon="fal-fa-stethoscope"
        pageTitle="Your visit"
        pageDescription={'Tell us why you are here\nIt takes two minutes'}
      />
    ),
    'Buttons of a page': () => (
      <View style={{ flexGrow: 1 }}>
        <NavigationButtons vertical>
          <Button caption="Next" />
          <Button caption="Save for later" theme="white" />
          <Button caption="Cancel" type="link" />
        </NavigationButtons>
        <NavigationButtons>
          <Button caption="Back" theme="white" />
          <Button caption="Next" />
        </NavigationButtons>
      </View>
    ),
    // The outer View supplies the size and the border, so that the extent of the panel can be seen
    // against a fixed box of 280 by 160.
    Panel: () => (
      <View style={{ height: 160, width: 280, borderWidth: 1, borderColor: '#D1D5DB' }}>
        <PanelBase title="Past visits">
          <AdvancedText>None yet.</AdvancedText>
        </PanelBase>
      </View>
    ),
  },
};

/**
 * Covers the states an item can have, selected, disabled and with a longer description, and then
 * adds twelve plain ones, "Choice 7" to "Choice 18", to make the menu long.
 */
const CHOICES = [
  { caption: 'Cough', icon: 'fal-fa-stethoscope' },
  { caption: 'Headache', selected: true },
  { caption: 'Fever', disabled: true },
  { caption: 'Allergy' },
  { caption: 'Something else', extendedDescription: 'You can tell the doctor in your own words.' },
  ...Array.from({ length: 12 }, (_, index) => ({ caption: `Choice ${index + 7}` })),
];

/**
 * Works like PopupButton but remembers the choice: the caption of the picked item becomes the
 * caption of the button. calculateStyle makes the menu at least as wide as its anchor, as soon as
 * the anchor's layout is known.
 */
function MenuButton() {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  const [chosen, setChosen] = useState<ReactNode>('What is it about?');
  return (
    <View ref={setAnchor} style={{ width: 260 }}>
      <Button theme="white" caption={chosen} rightIcon="fal-fa-angle-down" onPress={() => setOpen(!isOpen)} />
      {isOpen && (
        <PopupMenu
          anchor={anchor}
          anchorPosition={{ bottom: 'top', left: 'left' }}
          hasArrow={false}
          items={CHOICES}
          calculateStyle={({ anchorLayout }) => ({ minWidth: anchorLayout?.width })}
          onClose={(_event, item) => {
            // A menu closed without a choice passes no item, and then the earlier caption stays.
            if (item) setChosen(item.caption);
            setOpen(false);
          }}
        />
      )}
    </View>
  );
}

/**
 * The inline menus have neither an anchor nor items. The first shows its spinner, the second the
 * message for an empty list.
 */
export const menus: GallerySection = {
  title: 'Popup menu',
  examples: {
    'Under a button': MenuButton,
    'Loading, and nothing found': () => (
      <>
        <PopupMenu renderInline captureEvents={false} shouldRenderLoadingSpinner />
        <PopupMenu
          renderInline
          captureEvents={false}
          renderEmptyMessage={() => <AdvancedText>Nothing found.</AdvancedText>}
        />
      </>
    ),
  },
};
