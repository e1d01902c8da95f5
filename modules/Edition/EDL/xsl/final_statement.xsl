<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template match="edition" mode="body">
    <xsl:call-template name="single-header">
      <xsl:with-param name="company" select="$home/companyEstate"/>
      <xsl:with-param name="address" select="$home/addressEstate/address"/>
    </xsl:call-template>
    <h1><xsl:call-template name="statement-heading"/></h1>
    <h2><xsl:value-of select="concat($application-name, ' n° ')"/><xsl:apply-templates select="visit/label"/></h2>
    <xsl:call-template name="charges">
      <xsl:with-param name="lines" select="$record/visitFinalStatements/visitFinalStatement"/>
      <xsl:with-param name="totals" select="totalvisitFinalStatements"/>
    </xsl:call-template>
    <xsl:call-template name="fluids">
      <xsl:with-param name="lines" select="$record/visitMeterStatements/visitMeterStatement"/>
      <xsl:with-param name="totals" select="totalvisitMeterStatements"/>
    </xsl:call-template>
    <xsl:call-template name="account">
      <xsl:with-param name="lines" select="$record/visitTenantStatements/visitTenantStatement"/>
      <xsl:with-param name="totals" select="totalvisitTenantStatements"/>
    </xsl:call-template>
    <xsl:call-template name="synthesis"/>
    <div class="closing">
      <div class="hold"/>
      <xsl:call-template name="balance">
        <xsl:with-param name="total" select="total"/>
        <xsl:with-param name="words" select="totalTenantPartString"/>
      </xsl:call-template>
    </div>
  </xsl:template>
</xsl:stylesheet>
