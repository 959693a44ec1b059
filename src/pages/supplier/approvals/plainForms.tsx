import { reading } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SupplierWorkService } from '@/services/office/work';
import { ApplyForm } from './ApplyForm';
import { type Form, forms } from './forms';

const plain = (form: Form) =>
  class extends ApplyForm {
    constructor(props: PageProps) {
      super(props, form);
    }
  };

export const BorrowingApply = plain(forms.BorrowingApply);
export const BusinessApply = plain(forms.BusinessApply);
export const ChapterApply = plain(forms.ChapterApply);
export const EvectionApply = plain(forms.EvectionApply);
export const ErrandsApply = plain(forms.ErrandsApply);
export const OvertimeApply = plain(forms.OvertimeApply);
export const SupplementApply = plain(forms.SupplementApply);
export const ReserveApply = plain(forms.ReserveApply);

/** Leave is of one of the kinds that the server names, and has a balance. */
export class LeaveApply extends ApplyForm {
  constructor(props: PageProps) {
    super(props, forms.LeaveApply);
  }

  protected override types = this.askedChoices<string[]>((done) =>
    SupplierWorkService.getVacationType(reading((types) => types.map(({ vacationname }) => vacationname), done)),
  );

  override _componentDidMount() {
    this.types.load();
  }

  protected override renderBetween() {
    return <Button type="link" title="查看假期余额" onPress={() => NavigateHelper.navigate('HolidayBalance')} />;
  }

  protected override renderDepartment() {
    return null;
  }
}
