import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory } from '@/framework';
import { catalogueStyles } from './catalogue-styles';

/** One control in all its states. A file in `sections/` exports one or several. */
export interface GallerySection {
  title: string;
  /** What it shows, under a caption each. */
  examples: Record<string, () => ReactNode>;
}

const modules = import.meta.glob<Record<string, GallerySection>>('./sections/*.tsx', { eager: true });

/** The controls and states that no named entry shows, live, for those who build with them. */
export const Catalogue = componentFactory(
  'Catalogue',
  ({ Parent }) =>
    class Catalogue extends Parent {
      static override styleSheet = catalogueStyles;

      override render() {
        const sections = Object.values(modules).flatMap((module) => Object.values(module));
        return (
          <ContainerView testID="gallery">
            {sections.map(({ title, examples }) => (
              <ContainerView key={title} style={this.style('section')} testID={`gallery-${title}`}>
                <AdvancedText style={this.style('title')}>{title}</AdvancedText>
                {Object.entries(examples).map(([caption, Example]) => (
                  <ContainerView key={caption} style={this.style('example')}>
                    <AdvancedText style={this.style('caption')}>{caption}</AdvancedText>
                    <ContainerView style={this.style('stage')}>
                      <Example />
                    </ContainerView>
                  </ContainerView>
                ))}
              </ContainerView>
            ))}
          </ContainerView>
        );
      }
    },
);
