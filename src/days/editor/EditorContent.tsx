import { View } from 'react-native';
import type { MatterDay } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SegmentedControl, useWideLayout } from '@/ui';
import { DayCropper } from '../photo/DayCropper';
import { DayPhotoEffects } from '../photo/DayPhotoEffects';
import type { PictureLoading } from '../photo/usePictureLoading';
import { InlinePreview } from './InlinePreview';
import { DecorationStep } from './steps/DecorationStep';
import { FormStep, type StepProps } from './steps/FormStep';
import { IconStep } from './steps/IconStep';
import { LinkStep } from './steps/LinkStep';
import { RepeatStep } from './steps/RepeatStep';
import { StyleStep } from './steps/StyleStep';
import { TemplateChips } from './steps/TemplateChips';

const steps = {
  form: FormStep,
  style: StyleStep,
  icon: IconStep,
  repeat: RepeatStep,
  decoration: DecorationStep,
};

interface EditorContentProps extends StepProps {
  isNew: boolean;
  /** The day as the previews draw it. */
  preview: MatterDay;
  /** Stands in place of a count that makes no sense yet. */
  message?: string;
  /** The photo of the preview, and that of the view above the steps. */
  photo: PictureLoading;
  viewPhoto: PictureLoading;
}

const MainSteps = ({ isNew, preview, message, photo, ...props }: EditorContentProps) => {
  const wide = useWideLayout();
  const { flow, state, today, width } = props;
  return (
    <>
      {isNew && <TemplateChips onChoose={flow.patch} />}
      {!wide && (
        <InlinePreview
          day={preview}
          today={today}
          width={width}
          photo={photo}
          message={message}
          disabled={state.photoBusy || message !== undefined}
          onPress={() => flow.show('preview')}
        />
      )}
      <SegmentedControl
        value={state.step}
        options={[
          { value: 'form', label: t('days.editor.tab.details') },
          { value: 'style', label: t('days.editor.tab.style') },
        ]}
        onChange={flow.go}
      />
    </>
  );
};

/** What the editor's sheet shows at its present step. */
export const EditorContent = (props: EditorContentProps) => {
  const { flow, state, today, width, preview, viewPhoto } = props;
  const { day, step, cropFrame, pendingEffects } = state;
  const view = { today, width, photo: viewPhoto };
  if (pendingEffects) return <DayPhotoEffects {...view} day={preview} onChange={flow.changeEffects} />;
  if (cropFrame) return <DayCropper {...view} day={day} frame={cropFrame} onChange={flow.changeCrop} />;
  if (step === 'link') return <LinkStep flow={flow} />;
  const Step = steps[step];
  return (
    <View style={{ gap: spacing.lg }}>
      {(step === 'form' || step === 'style') && <MainSteps {...props} />}
      <Step flow={flow} state={state} today={today} width={width} />
    </View>
  );
};
