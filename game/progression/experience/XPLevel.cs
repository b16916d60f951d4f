/// <summary>A level, counted from 1, and the experience gathered since it began.</summary>
public readonly record struct XPLevel(int level, int overflowXP);
