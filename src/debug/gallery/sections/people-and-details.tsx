/*
 * Shows notices, titled sections, a table, pages in columns and a button that copies a link. Most
 * examples are fixed elements inside a wrapper of full width; those whose content fills its parent
 * get a fixed height instead. Only the copying example has state, which its success and error
 * callbacks change to tell the user what happened.
 */
import { useState } from 'react';
import {
  AdvancedText,
  ClipboardButton,
  DetailsInfoSection,
  FunFacts,
  GenericSection,
  HeartLoading,
  MessageRow,
  MultiPageContainer,
  TableView,
} from '@/app/kit';
import { View, type ViewProps } from '@/framework';
import { sleep } from '@/utils';
import type { GallerySection } from '../catalogue';

/**
 * The properties are spread after the style, so a style passed in replaces the full width and the
 * gap altogether instead of adding to them.
 */
const Wide = (props: ViewProps) => <View style={{ flexBasis: '100%', gap: 8 }} {...props} />;

/** A field's place; the table reads its span. */
const Cell = ({ children }: { children: string; colSpan?: number }) => (
  <View style={{ padding: 8, backgroundColor: '#F3F4F6' }}>
    <AdvancedText>{children}</AdvancedText>
  </View>
);

/**
 * The fact is given as a list of records with a locale, here a single one for en_US. It and the
 * heart stand in views of fixed height, 160 and 300, instead of the usual wrapper.
 */
export const notices: GallerySection = {
  title: 'Notices',
  examples: {
    'In place of a list': () => (
      <Wide>
        <MessageRow message="You have no upcoming visits" />
        <MessageRow icon="fal-fa-clipboard-list" message="Nothing has been prescribed yet" />
        <MessageRow waiting message="Looking for pharmacies near you" />
      </Wide>
    ),
    'A fact': () => (
      <View style={{ flexBasis: '100%', height: 160 }}>
        <FunFacts facts={[{ locale: 'en_US', fact: 'Your heart beats about 100,000 times a day.' }]} />
      </View>
    ),
    'While an update comes in': () => (
      <View style={{ flexBasis: '100%', height: 300 }}>
        <HeartLoading />
      </View>
    ),
  },
};

/**
 * In the table, the address spans both columns, the city and ZIP code share the next row, and the
 * country is left alone in the last, which shows an unfilled row. The three pages in two columns
 * likewise leave one over. Of the two details sections, only the first receives onEdit, so they
 * can be compared with and without editing.
 */
export const sections: GallerySection = {
  title: 'Sections',
  examples: {
    'With a title': () => (
      <Wide>
        <GenericSection caption="Myself" altCaption="1 account">
          <MessageRow message="Sam Wong" />
        </GenericSection>
        <GenericSection caption="Dependents" waiting />
      </Wide>
    ),
    'Details, and how to change them': () => (
      <Wide>
        <DetailsInfoSection caption="Pharmacy" onEdit={() => {}}>
          <AdvancedText>Green Cross, 12 Main Street</AdvancedText>
        </DetailsInfoSection>
        <DetailsInfoSection caption="Allergies">
          <AdvancedText>Penicillin</AdvancedText>
        </DetailsInfoSection>
      </Wide>
    ),
    'In columns': () => (
      <Wide>
        <TableView columns={2} fieldSpacing={8} forceMobileColumns>
          <Cell colSpan={2}>Address</Cell>
          <Cell>City</Cell>
          <Cell>ZIP code</Cell>
          <Cell>Country</Cell>
        </TableView>
      </Wide>
    ),
    'Pages side by side': () => (
      <Wide>
        <MultiPageContainer columns={2}>
          {['First', 'Second', 'Third'].map((name) => (
            <MessageRow key={name} message={name} />
          ))}
        </MultiPageContainer>
      </Wide>
    ),
    'A link to copy': () => {
      // The link is given as a function whose promise resolves after 500 milliseconds, so the
      // example also covers a text that must be fetched first. Either callback replaces the
      // caption, and the first caption returns only when the example is mounted anew. Being a
      // hook, this must run during a render.
      const [answer, setAnswer] = useState('Copy the link to your visit');
      return (
        <View style={{ height: 48 }}>
          <ClipboardButton
            text={() => sleep(500).then(() => 'https://example.test/visit/1')}
            onSuccess={() => setAnswer('Copied')}
            onError={() => setAnswer('This device did not let us copy')}
          >
            <AdvancedText>{answer}</AdvancedText>
          </ClipboardButton>
        </View>
      );
    },
  },
};
