import { textWords } from '@/records/matching/mentions';
import { isTown } from '../answers/logistics/places';
import { anywhere, oneOf, wholly } from '../language/phrases';
import { hasMoney } from '../money/orderTests';
import { verbForms } from '../reading/verbStems';
