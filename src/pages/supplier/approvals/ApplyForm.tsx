import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import type { AskedBlock } from '@/components/figures/Block';
import { ApprovalProcess } from '@/components/office/ApprovalProcess';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Department, FieldRows, type Values } from './FieldRows';
import type { Form } from './forms';

/** A line of an expense claim. */
export interface Fee extends Values {
  /** Lines move up when one goes: each keeps its fields. */
  id: number;
}

export interface ApplyState {
  values: Values;
  sources: Fee[];
}

/** A form for a request. Requests go nowhere yet, and the button says so. */
export class ApplyForm extends BasePage<ApplyState> {
  private form: Form;
  /** Where the server names them. */
  protected types?: AskedBlock<string[]>;

  constructor(props: PageProps, form: Form) {
    super(props);
    this.form = form;
    this.state = { pageTitle: form.title, values: {}, sources: [{ id: 1 }] };
  }

  private change = (part: Values) => this.setState({ values: { ...this.state.values, ...part } });

  onSave = () => Toast.message('审批暂未开通，申请没有提交');

  /** Stands between the first card and the others. */
  protected renderBetween(): ReactNode {
    return null;
  }

  protected renderDepartment(): ReactNode {
    return (
      <Card>
        <Department title="所在部门" placeholder="选择所在部门" bottomSeparator="none" />
      </Card>
    );
  }

  override _render() {
    const { values } = this.state;
    const [first, ...others] = this.form.cards.map((fields, at) => (
      <Card key={at}>
        <FieldRows fields={fields} values={values} types={this.types} onChange={this.change} />
      </Card>
    ));
    return (
      <>
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          keyboardShouldPersistTaps="handled"
        >
          <Label type="gray" size="sm" align="center" text="审批暂未开通，申请不会提交" />
          {first}
          {this.renderBetween()}
          {others}
          {this.renderDepartment()}
          <Card title="审批流程（示例）">
            <ApprovalProcess type="edit" />
          </Card>
        </ScrollView>
        <FootBar>
          <Button type="primary" size="lg" title="提交" onPress={this.onSave} />
        </FootBar>
      </>
    );
  }
}
