public enum ConditionComparitor
{
    IsLessThan,
    IsGreaterThan,
    IsEqual,
}
